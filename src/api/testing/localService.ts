import { startTestService } from '../../../service/testing/client';
import { talkTo } from './talkTo';

interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
}

/**
 * Counts running requests. Returns a function that waits until they, and all requests that follow from them, have
 * ended.
 */
function watchRequests(): () => Promise<void> {
  const underWay = new Set<Promise<unknown>>();
  const send = globalThis.fetch;
  globalThis.fetch = (...request) => {
    const answer = send(...request);
    const end = () => underWay.delete(answer);
    underWay.add(answer);
    answer.then(end, end);
    return answer;
  };
  return async () => {
    // The next request may start a few turns of the event loop after an answer.
    for (let quietTurns = 0; quietTurns < 20; quietTurns += 1) {
      if (underWay.size > 0) quietTurns = 0;
      await Promise.allSettled(underWay);
      await new Promise(setImmediate);
    }
  };
}

/**
 * Starts the local service for the modules under test. They read its address when they are loaded, so call this in
 * `vi.hoisted`.
 */
export async function startLocalService() {
  const finishRequests = watchRequests();
  const service = await startTestService();
  talkTo(service.url);
  return {
    ...service,
    /** Waits until all running requests, and those that follow from them, have ended. */
    finishRequests,
    /** Resets the service's data. Requests that the test before has left running don't reach the new data. */
    async reset(wish: object = {}): Promise<void> {
      await service.dev('DELETE', '/rules');
      await finishRequests();
      await service.dev('POST', '/reset', wish);
    },
    /** "GET /v1/…" of each request so far, with its query. */
    async log(): Promise<string[]> {
      const { body } = await service.dev('GET', '/requests');
      return body.map(({ method, path, query }: LoggedRequest) => {
        const text = String(new URLSearchParams(query));
        return `${method} ${path}${text && `?${text}`}`;
      });
    },
  };
}

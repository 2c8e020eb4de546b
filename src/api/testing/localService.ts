import { startTestService } from '../../../service/testing/client';
import { talkTo } from './talkTo';

interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
}

/** Counts the requests under way. Returns the wait for their end, and for the end of those that follow from them. */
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
    // Between an answer and the next request lie some turns.
    for (let quietTurns = 0; quietTurns < 20; quietTurns += 1) {
      if (underWay.size > 0) quietTurns = 0;
      await Promise.allSettled(underWay);
      await new Promise(setImmediate);
    }
  };
}

/**
 * The local service for the modules under test, which read its address when they are loaded: start it in
 * `vi.hoisted`.
 */
export async function startLocalService() {
  const finishRequests = watchRequests();
  const service = await startTestService();
  talkTo(service.url);
  return {
    ...service,
    /** The end of all that is under way, and of what follows from it. */
    finishRequests,
    /** A new world, which hears nothing of what the test before left under way. */
    async reset(wish: object = {}): Promise<void> {
      await service.dev('DELETE', '/rules');
      await finishRequests();
      await service.dev('POST', '/reset', wish);
    },
    /** "GET /v1/…" of every request so far, with its query. */
    async log(): Promise<string[]> {
      const { body } = await service.dev('GET', '/requests');
      return body.map(({ method, path, query }: LoggedRequest) => {
        const text = String(new URLSearchParams(query));
        return `${method} ${path}${text && `?${text}`}`;
      });
    },
  };
}

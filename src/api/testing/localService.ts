import { startTestService } from '../../../service/testing/client';
import { talkTo } from './talkTo';

interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string>;
}

/**
 * The local service for the modules under test, which read its address when they are loaded: start it in
 * `vi.hoisted`.
 */
export async function startLocalService() {
  const service = await startTestService();
  talkTo(service.url);
  return {
    ...service,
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

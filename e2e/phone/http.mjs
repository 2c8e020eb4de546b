import { once } from 'node:events';
import { request } from 'node:http';

/** A request as the phone's own client sends it: all libraries share its cookies, a Map. */
export function send(url, { method, headers, cookies }, body) {
  const options = { method, headers: { ...headers }, agent: false };
  if (cookies.size > 0) {
    options.headers.cookie = [...cookies].map(([name, value]) => `${name}=${value}`).join('; ');
  }
  // Node leaves it out of a DELETE, and its body would pass for the next request.
  if (body) options.headers['content-length'] = String(body.length);
  const sent = request(url, options).end(body ?? undefined);
  const receive = async () => {
    const [answer] = await once(sent, 'response');
    for (const cookie of answer.headers['set-cookie'] ?? []) {
      const [, name, value] = /^([^=]+)=([^;]*)/.exec(cookie);
      cookies.set(name, value);
    }
    return answer;
  };
  return { answer: receive(), cancel: () => void sent.destroy() };
}

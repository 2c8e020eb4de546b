import { once } from 'node:events';
import { request } from 'node:http';

let lost;

/**
 * The phone changes from Wi-Fi to mobile data: the next request to this address reaches the service, but its answer is
 * lost. The phone's HTTP client repeats only requests that change nothing.
 */
export const loseAnswer = (address) => {
  lost = address;
};

/** Sends a request as the phone's HTTP client does. All libraries share its cookies, a Map. */
export function send(url, { method, headers, cookies }, body) {
  const options = { method, headers: { ...headers }, agent: false };
  if (cookies.size > 0) {
    options.headers.cookie = [...cookies].map(([name, value]) => `${name}=${value}`).join('; ');
  }
  // Node sends no length with a DELETE. The service would then read the body as the next request.
  if (body) options.headers['content-length'] = String(body.length);
  const sent = request(url, options).end(body ?? undefined);
  const receive = async () => {
    const [answer] = await once(sent, 'response');
    if (lost?.test(url)) {
      lost = undefined;
      answer.destroy();
      throw new Error('unexpected end of stream');
    }
    for (const cookie of answer.headers['set-cookie'] ?? []) {
      const [, name, value] = /^([^=]+)=([^;]*)/.exec(cookie);
      cookies.set(name, value);
    }
    return answer;
  };
  return { answer: receive(), cancel: () => void sent.destroy() };
}

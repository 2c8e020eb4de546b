import { once } from 'node:events';
import { request } from 'node:http';

let lost;

/**
 * The phone goes from Wi-Fi to mobile data: the next request to such an address reaches the service, and its answer doesn't
 * reach the phone. The phone's client repeats by itself only what changes nothing.
 */
export const loseAnswer = (address) => {
  lost = address;
};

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

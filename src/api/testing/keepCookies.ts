/** Makes Node's `fetch` keep cookies, as phones and browsers do. Returns a function that undoes this. */
export function keepCookies(): () => void {
  const cookies = new Map<string, string>();
  const forgetfulFetch = globalThis.fetch;
  globalThis.fetch = async (input, init) => {
    const headers = new Headers(init?.headers);
    headers.set('cookie', [...cookies].map(([name, value]) => `${name}=${value}`).join('; '));
    const response = await forgetfulFetch(input, { ...init, headers });
    for (const line of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
      if (value) cookies.set(name, value);
      else cookies.delete(name);
    }
    return response;
  };
  return () => {
    globalThis.fetch = forgetfulFetch;
  };
}

/**
 * Repeats the next request of this kind, as networks do by themselves. The service carries out both, and only the
 * second answer arrives.
 */
export function repeatNext(method: string, path: string): void {
  const send = globalThis.fetch;
  const pattern = new RegExp(path);
  globalThis.fetch = async (input, init) => {
    if (init?.method !== method || !pattern.test(String(input))) return send(input, init);
    globalThis.fetch = send;
    await send(input, init);
    return send(input, init);
  };
}

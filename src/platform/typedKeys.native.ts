/** On the phone the application draws its own keys. */
export function takeTypedKeys(_part: unknown, _onKey: (key: string) => void): () => void {
  return () => {};
}

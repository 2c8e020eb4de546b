/** A phone has only the keys that it draws itself. */
export function takeTypedKeys(_part: unknown, _onKey: (key: string) => void): () => void {
  return () => {};
}

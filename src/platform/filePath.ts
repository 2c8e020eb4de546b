/** `file:` addresses name their segments encoded, paths do not. Some pickers encode nothing. */
export function toPath(source: string): string {
  if (!source.startsWith('file://')) return source;
  const path = source.slice('file://'.length);
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

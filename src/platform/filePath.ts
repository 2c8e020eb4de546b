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

/** A `file:` address in which every segment keeps its own "#", "%" and blanks. */
export function toFileUri(path: string): string {
  if (path.startsWith('file://')) return path;
  // No address can hold half a character.
  const whole = path.replace(/[\ud800-\udfff]/gu, '\ufffd');
  return `file://${whole.split('/').map(encodeURIComponent).join('/')}`;
}

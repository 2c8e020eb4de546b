/**
 * `file:` addresses hold encoded segments, paths don't. Some pickers encode nothing. A picked file has a `blob:` address
 * in browsers, which ends with the page: its copy is here.
 */
export function toPath(source: string): string {
  if (source.startsWith('blob:')) return `/caches/picked/${source.slice(source.lastIndexOf('/') + 1)}`;
  if (!source.startsWith('file://')) return source;
  const path = source.slice('file://'.length);
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

/** Encodes each segment, so that "#", "%" and blanks in names survive. */
export function toFileUri(path: string): string {
  if (path.startsWith('file://')) return path;
  // `encodeURIComponent` throws on half a surrogate pair.
  const whole = path.replace(/[\ud800-\udfff]/gu, '\ufffd');
  return `file://${whole.split('/').map(encodeURIComponent).join('/')}`;
}

export { toFileUri } from '@/platform/filePath';

/** A file system takes 255 bytes; the rest is for what is added while the file is written or saved. */
const LONGEST_NAME_BYTES = 200;

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not get into a path
const UNSAFE_CHARACTERS = /[<>:"/\\|?*\u0000-\u001f]/g;

/** Half of a character, which no path can hold. */
const LONE_SURROGATES = /[\ud800-\udfff]/gu;

/** A name that is safe as one segment of a path. Of one that says nothing, a new name is made every time. */
export function sanitizeFileName(name: string): string {
  const safe = name.replace(UNSAFE_CHARACTERS, '_').trim();
  return /^\.*$/.test(safe) ? `file_${Date.now()}` : safe;
}

/** In lower case; empty for a name without one, such as "README" and ".env". */
export function getFileExtension(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? name.slice(dot + 1).toLowerCase() : '';
}

/** The longest beginning that fits, without half a character at its end. */
function cutToBytes(text: string, limit: number): string {
  const encoder = new TextEncoder();
  let bytes = 0;
  let end = 0;
  for (const character of text) {
    bytes += encoder.encode(character).length;
    if (bytes > limit) break;
    end += character.length;
  }
  return text.slice(0, end);
}

/** What a file may be called on every device. It keeps its extension, by which applications choose to open it. */
export function toStoredFileName(name: string): string {
  const safe = sanitizeFileName(name).replace(LONE_SURROGATES, '_');
  if (cutToBytes(safe, LONGEST_NAME_BYTES) === safe) return safe;
  const extension = getFileExtension(safe);
  const ending = extension && extension.length <= 20 ? safe.slice(-extension.length - 1) : '';
  const space = LONGEST_NAME_BYTES - new TextEncoder().encode(ending).length;
  return cutToBytes(safe.slice(0, safe.length - ending.length), space) + ending;
}

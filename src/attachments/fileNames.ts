export { toFileUri } from '@/platform/filePath';

/** File systems allow 255 bytes. The rest is for what is added while the file is written or saved. */
const LONGEST_NAME_BYTES = 200;

// biome-ignore lint/suspicious/noControlCharactersInRegex: these characters are removed from names
const UNSAFE_CHARACTERS = /[<>:"/\\|?*\u0000-\u001f]/g;

/** Half of a surrogate pair, which a path can't contain. */
const LONE_SURROGATES = /[\ud800-\udfff]/gu;

/** Makes a name safe as one segment of a path. If nothing usable remains, returns a new unique name each time. */
export function sanitizeFileName(name: string): string {
  const safe = name.replace(UNSAFE_CHARACTERS, '_').trim();
  return /^\.*$/.test(safe) ? `file_${Date.now()}` : safe;
}

/** The extension in lower case. Empty for names without one, such as "README" and ".env". */
export function getFileExtension(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? name.slice(dot + 1).toLowerCase() : '';
}

/** The longest beginning of the text that fits, without half a character at its end. */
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

/** A name that is valid on all devices. It keeps its extension, by which the phone chooses an application. */
export function toStoredFileName(name: string): string {
  const safe = sanitizeFileName(name).replace(LONE_SURROGATES, '_');
  if (cutToBytes(safe, LONGEST_NAME_BYTES) === safe) return safe;
  const extension = getFileExtension(safe);
  const ending = extension && extension.length <= 20 ? safe.slice(-extension.length - 1) : '';
  const space = LONGEST_NAME_BYTES - new TextEncoder().encode(ending).length;
  return cutToBytes(safe.slice(0, safe.length - ending.length), space) + ending;
}

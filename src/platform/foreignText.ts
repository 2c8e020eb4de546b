const canDecode = (characterSet: string) => {
  try {
    return Boolean(new TextDecoder(characterSet));
  } catch {
    return false;
  }
};

/**
 * Reads a text file of unknown origin. Its sender may have named no character set, an unknown one or a wrong one, mostly
 * because the text is UTF-8.
 */
export function readForeignText(bytes: Uint8Array<ArrayBuffer>, namedSet = ''): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes);
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes);

  const text = new TextDecoder().decode(bytes);
  let unreadable = 0;
  let readable = 0;
  for (let index = 0; index < text.length; index += 1) {
    const code = text.charCodeAt(index);
    if (code === 0xfffd) unreadable += 1;
    else if (code > 0x7f) readable += 1;
  }
  // The bytes of other character sets hardly ever form characters of UTF-8.
  if (readable > unreadable) return text;
  if (canDecode(namedSet) && !/^utf-?8$/i.test(namedSet)) return new TextDecoder(namedSet).decode(bytes);
  return unreadable > 0 ? new TextDecoder('windows-1252').decode(bytes) : text;
}

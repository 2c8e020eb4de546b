/** A multiple of three bytes, so that the texts of all pieces join; a call takes only so many arguments. */
const PIECE = 3 * 8192;

export function toBase64(bytes: Uint8Array<ArrayBuffer>): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += PIECE) {
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE)));
  }
  return text;
}

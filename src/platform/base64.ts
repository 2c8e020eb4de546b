/** A multiple of three bytes, so that the encoded pieces can be joined. One call takes only so many arguments. */
const PIECE = 3 * 8192;

function toBase64(bytes: Uint8Array<ArrayBuffer>): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += PIECE) {
    text += btoa(String.fromCharCode(...bytes.subarray(start, start + PIECE)));
  }
  return text;
}

const STRETCH = 2 * PIECE;

/** Encodes in pieces, so that the page answers to typing meanwhile. */
export async function encodeFile(bytes: Uint8Array<ArrayBuffer>): Promise<string> {
  const stretches = [toBase64(bytes.subarray(0, STRETCH))];
  for (let start = STRETCH; start < bytes.length; start += STRETCH) {
    await new Promise((resolve) => setTimeout(resolve, 0));
    stretches.push(toBase64(bytes.subarray(start, start + STRETCH)));
  }
  return stretches.join('');
}

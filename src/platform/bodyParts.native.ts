import type {
  BodyPart,
  encodePart as encodeInPage,
  getPartSize as getSizeInPage,
  joinParts as joinInPage,
} from './bodyParts';

export type { BodyPart } from './bodyParts';

const encode = (text: string) => new TextEncoder().encode(text);

/** On the phone a blob would be converted through base64. Bytes go to the network as they are. */
export const encodePart: typeof encodeInPage = async (text) => encode(text);

export const joinParts: typeof joinInPage = (parts) => {
  const pieces = parts.map((part) => (typeof part === 'string' ? encode(part) : (part as Uint8Array)));
  const body = new Uint8Array(pieces.reduce((length, piece) => length + piece.length, 0));
  let end = 0;
  for (const piece of pieces) {
    body.set(piece, end);
    end += piece.length;
  }
  return body;
};

export const getPartSize: typeof getSizeInPage = (part: BodyPart) => (part as Uint8Array).length;

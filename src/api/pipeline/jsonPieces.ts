import { type BodyPart, encodePart, joinParts } from '@/platform/bodyParts';
import { randomBytes } from '@/platform/random';

/**
 * A long text without characters that JSON would escape, such as a file in base64. It is encoded once, however often it
 * is sent: going through megabytes for each request would block the user's typing.
 */
export class EncodedText {
  constructor(
    readonly text: string,
    readonly part: BodyPart,
  ) {}

  toJSON(): string {
    return this.text;
  }
}

export const encodeText = async (text: string): Promise<EncodedText> =>
  new EncodedText(text, await encodePart(text));

/** Writes a record as JSON. Texts that are encoded already are inserted as they are. */
export function writeJson(record: unknown): string | BodyPart {
  const ready: EncodedText[] = [];
  // A random mark stands for each encoded text, so that no text of the user can be mistaken for it.
  const mark = Array.from(randomBytes(16), (byte) => byte.toString(16)).join('-');
  const json = JSON.stringify(record, function (this: Record<string, unknown>, key, value) {
    const original = this[key];
    if (!(original instanceof EncodedText)) return value;
    ready.push(original);
    return mark;
  });
  if (ready.length === 0) return json;
  const rest = json.split(mark);
  return joinParts(rest.flatMap((piece, index) => (ready[index] ? [piece, ready[index].part] : [piece])));
}

import { type BodyPart, encodePart, joinParts } from '@/platform/bodyParts';
import { randomBytes } from '@/platform/random';

/**
 * A long text without signs that JSON would escape, such as a file in base64. It is made ready for the wire once, however
 * often it is sent: going through megabytes for each request would stop whoever is typing.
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

/** The JSON of a record, joined from its pieces where it holds texts that are ready. */
export function writeJson(record: unknown): string | BodyPart {
  const ready: EncodedText[] = [];
  // Nothing that somebody wrote can be taken for the place of such a text.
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

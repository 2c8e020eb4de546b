/** A piece of a request's body, encoded. */
export type BodyPart = Blob | Uint8Array<ArrayBuffer>;

const STRETCH = 256 * 1024;

/** Encodes in pieces, so that the page answers to typing while a file is prepared. */
export async function encodePart(text: string): Promise<BodyPart> {
  const stretches: Blob[] = [];
  for (let start = 0; start < text.length; start += STRETCH) {
    if (start > 0) await new Promise((resolve) => setTimeout(resolve, 0));
    stretches.push(new Blob([text.slice(start, start + STRETCH)]));
  }
  return new Blob(stretches);
}

/** Joins the parts to a request's body without copying them. */
export const joinParts = (parts: readonly (string | BodyPart)[]): BodyPart => new Blob([...parts]);

export const getPartSize = (part: BodyPart): number => (part instanceof Blob ? part.size : part.length);

/** A text as it goes over the wire. */
export type BodyPart = Blob | Uint8Array<ArrayBuffer>;

const STRETCH = 256 * 1024;

/** Stretch by stretch, so that whoever is typing while a file is made ready types on. */
export async function encodePart(text: string): Promise<BodyPart> {
  const stretches: Blob[] = [];
  for (let start = 0; start < text.length; start += STRETCH) {
    if (start > 0) await new Promise((resolve) => setTimeout(resolve, 0));
    stretches.push(new Blob([text.slice(start, start + STRETCH)]));
  }
  return new Blob(stretches);
}

/** The body of a request, of which nothing is copied here. */
export const joinParts = (parts: readonly (string | BodyPart)[]): BodyPart => new Blob([...parts]);

export const getPartSize = (part: BodyPart): number => (part instanceof Blob ? part.size : part.length);

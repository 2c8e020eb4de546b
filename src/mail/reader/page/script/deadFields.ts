const FIELDS = 'input:not([type="button"], [type="submit"], [type="image"]), select, textarea, audio, video';

/**
 * Fields are visible but accept no input, so that the user types nothing into a message. The controls of films don't
 * react either.
 */
export function deadenFields(): void {
  for (const field of Array.from(document.querySelectorAll<HTMLElement>(FIELDS))) field.inert = true;
}

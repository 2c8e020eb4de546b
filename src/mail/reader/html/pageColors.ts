import { readDeclaredColors } from './declaredColors';
import { adaptBackground, type Color, isPale, type MailTheme, writeColor } from './mailColors';

const isSeen = (element: Element) =>
  (element.childElementCount > 0 || /\S/.test(element.textContent)) &&
  getComputedStyle(element).display !== 'none';

/** The one child that holds all that is seen of the element. */
function findOnlyChild({ children }: Element): HTMLElement | undefined {
  const seen = Array.from(children as HTMLCollectionOf<HTMLElement>).filter(isSeen);
  return seen.length === 1 ? seen[0] : undefined;
}

/**
 * The pale colours that the sender laid under the whole letter, around its white paper. Here the application's surface is
 * under it; a block of grey would only make the text harder to read. Runs inside the letter's page.
 */
export function findPageColors(bodyColor: Color | undefined, theme: MailTheme): ReadonlySet<string> {
  const found = new Set<string>();
  const isWhite = (color: Color) => adaptBackground(color, theme) === undefined;
  const note = (color: Color | undefined) => {
    if (color && isPale(color) && !isWhite(color)) found.add(writeColor(color));
  };

  note(bodyColor);
  const done = new Set<Element>();
  // A quoted letter lies on a ground of its own.
  for (const letter of [document.body, ...Array.from(document.querySelectorAll('blockquote'))]) {
    let element: HTMLElement | undefined = letter;
    while (element && !done.has(element)) {
      done.add(element);
      const { background, hasText } = readDeclaredColors(element);
      note(background);
      // What is pale again within the paper is a box.
      const isPaper = found.size > 0 && background !== undefined && isWhite(background);
      element = isPaper || hasText ? undefined : findOnlyChild(element);
    }
  }
  return found;
}

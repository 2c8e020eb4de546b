import { readDeclaredColors } from './declaredColors';
import { adaptBackground, type Color, isPale, type MailTheme, writeColor } from './mailColors';

const isSeen = (element: Element) =>
  (element.childElementCount > 0 || /\S/.test(element.textContent)) &&
  getComputedStyle(element).display !== 'none';

/** The element's only visible child, if it has just one. */
function findOnlyChild({ children }: Element): HTMLElement | undefined {
  const seen = Array.from(children as HTMLCollectionOf<HTMLElement>).filter(isSeen);
  return seen.length === 1 ? seen[0] : undefined;
}

/**
 * Finds the pale background colours around the sender's white paper. In the dark theme, the application's surface
 * replaces them, because a grey block would make the text harder to read. Runs inside the message's page.
 */
export function findPageColors(bodyColor: Color | undefined, theme: MailTheme): ReadonlySet<string> {
  const found = new Set<string>();
  const isWhite = (color: Color) => adaptBackground(color, theme) === undefined;
  const note = (color: Color | undefined) => {
    if (color && isPale(color) && !isWhite(color)) found.add(writeColor(color));
  };

  note(bodyColor);
  const done = new Set<Element>();
  // A quoted message has its own background.
  for (const part of [document.body, ...Array.from(document.querySelectorAll('blockquote'))]) {
    let element: HTMLElement | undefined = part;
    while (element && !done.has(element)) {
      done.add(element);
      const { background, hasText } = readDeclaredColors(element);
      note(background);
      // A pale element inside the white paper is a box, which keeps its colour.
      const isPaper = found.size > 0 && background !== undefined && isWhite(background);
      element = isPaper || hasText ? undefined : findOnlyChild(element);
    }
  }
  return found;
}

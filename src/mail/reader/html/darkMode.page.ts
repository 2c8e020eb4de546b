/**
 * Runs inside mail pages of the dark theme: repaints what was made for white paper and leaves pictures, and whatever
 * stands on them, alone.
 */
import {
  adaptBackground,
  adaptBorder,
  adaptText,
  type Color,
  flatten,
  isPale,
  type MailTheme,
  parseColor,
  writeColor,
} from './mailColors';

/** The application's own colours. */
declare const theme: Record<keyof MailTheme | 'plainText', string> & {
  /** Grounds and borders stay as they are. */
  isForText: boolean;
};

const surface = parseColor(theme.surface) ?? { red: 33, green: 33, blue: 33, alpha: 1 };
const border = parseColor(theme.border) ?? { red: 255, green: 255, blue: 255, alpha: 0.1 };
const own: MailTheme = {
  text: parseColor(theme.text) ?? { red: 234, green: 235, blue: 237, alpha: 1 },
  link: parseColor(theme.link) ?? { red: 95, green: 124, blue: 255, alpha: 1 },
  surface,
  border: flatten(border, surface),
};

/** Of text to which the sender gave no colour: he counts on black. */
const plainText = parseColor(theme.plainText);
const BLACK: Color = { red: 0, green: 0, blue: 0, alpha: 1 };

const UNTOUCHED = 'style, script, svg, path, canvas, video, picture, source, svg *, picture *, video *';
/** A paler background lets the one behind it decide. */
const MIN_ALPHA = 0.5;
const SIDES = ['top', 'right', 'bottom', 'left'] as const;

/** What the sender declared, read before anything was repainted. */
interface Declared {
  background?: Color;
  text?: Color;
  /** By the names of their properties. */
  borders: ReadonlyMap<string, Color>;
  hasPicture: boolean;
  hasText: boolean;
}

interface Ground {
  color: Color;
  isPicture: boolean;
  /** Nothing but the page lies below. */
  isPage: boolean;
}

/** Tickets and the like. A machine reads them on white alone, and wants some of it around them. */
const CODE = /\b(?:qr|aztec|data ?matrix|(?:bar|qr|2d)[-_ ]?code)\b/i;
const CODE_MARGIN = '0 0 0 8px white';

const NO_BORDERS: ReadonlyMap<string, Color> = new Map();

const declared = new WeakMap<Element, Declared>();

function readBorders(style: CSSStyleDeclaration): ReadonlyMap<string, Color> {
  // Nearly all elements have none, and one look tells.
  if (style.borderWidth === '0px') return NO_BORDERS;
  const borders = new Map<string, Color>();
  for (const side of SIDES) {
    const color = parseColor(style.getPropertyValue(`border-${side}-color`));
    const width = Number.parseFloat(style.getPropertyValue(`border-${side}-width`));
    if (color && width > 0) borders.set(`border-${side}-color`, color);
  }
  return borders;
}

function readDeclared(element: Element): Declared {
  const style = getComputedStyle(element);
  const text = parseColor(style.color);
  // Of a picture, only the words change that stand in its place while it isn't there.
  if (element.tagName === 'IMG')
    return { text, borders: NO_BORDERS, hasPicture: false, hasText: element.hasAttribute('alt') };
  return {
    background: parseColor(style.backgroundColor),
    text,
    borders: readBorders(style),
    // The page's own surface takes the place of the body's.
    hasPicture:
      element !== document.body && (style.backgroundImage !== 'none' || element.hasAttribute('background')),
    hasText: Array.from(element.childNodes).some(
      (node) => node.nodeType === Node.TEXT_NODE && /\S/.test(node.nodeValue ?? ''),
    ),
  };
}

function readOnce(element: Element): Declared {
  const known = declared.get(element);
  if (known) return known;
  const read = readDeclared(element);
  declared.set(element, read);
  return read;
}

function paint({ style }: HTMLElement, property: string, value: string): void {
  const isSet =
    style.getPropertyPriority(property) === 'important' && style.getPropertyValue(property) === value;
  if (!isSet) style.setProperty(property, value, 'important');
}

const isSame = (one: Color | undefined, other: Color | undefined) =>
  one !== undefined && other !== undefined && writeColor(one) === writeColor(other);

/**
 * The pale colours that the sender laid under the whole letter, around its white paper. Here the application's surface is
 * under it; a block of grey would only make the text harder to read.
 */
function findPageColors(): ReadonlySet<string> {
  const found = new Set<string>();
  /** Answers whether that is the paper on them: what is pale again within it is a box. */
  const add = (color: Color | undefined): boolean => {
    if (!color || !isPale(color)) return false;
    const isWhite = !adaptBackground(color, own);
    if (isWhite && found.size > 0) return true;
    if (!isWhite) found.add(writeColor(color));
    return false;
  };
  add(bodyColor);
  const isSeen = (element: Element) =>
    (element.childElementCount > 0 || /\S/.test(element.textContent)) &&
    getComputedStyle(element).display !== 'none';
  const done = new Set<Element>();
  // A quoted letter lies on a ground of its own.
  for (const letter of [document.body, ...Array.from(document.querySelectorAll('blockquote'))]) {
    let element: Element | undefined = letter;
    while (element && !done.has(element)) {
      done.add(element);
      const { background, hasText } = readOnce(element);
      const seen: Element[] = add(background) || hasText ? [] : Array.from(element.children).filter(isSeen);
      element = seen.length === 1 ? seen[0] : undefined;
    }
  }
  return found;
}

let pageColors: ReadonlySet<string> | undefined;
let bodyColor: Color | undefined;

/** As the sender wrote it: when the document is there, other scripts may give the body another one. */
function readBodyColor(): void {
  bodyColor ??= parseColor(getComputedStyle(document.body).backgroundColor);
}

function repaint(element: HTMLElement, colors: Declared, behind: Ground): Ground {
  const ground = { ...behind, isPicture: behind.isPicture || colors.hasPicture };
  const { background, borders, text } = colors;
  const stays = ground.isPicture || theme.isForText;
  let paper: string | undefined;
  if (background && background.alpha >= MIN_ALPHA) {
    const isPage = ground.isPage && pageColors!.has(writeColor(background));
    // White paper on a ground of another colour stays paper.
    const clear = isSame(ground.color, surface) ? undefined : surface;
    const adapted = stays ? background : isPage ? undefined : (adaptBackground(background, own) ?? clear);
    ground.isPage = isPage || isSame(background, surface);
    if (adapted) ground.color = adapted;
    paper = adapted ? writeColor(adapted) : 'transparent';
    if (adapted !== background) paint(element, 'background-color', paper);
  }
  if (ground.isPicture) {
    // What lies around it may have been given light text, which the picture would inherit.
    if (text && !behind.isPicture)
      paint(element, 'color', writeColor(isSame(text, plainText) ? BLACK : text));
    return ground;
  }
  if (!stays) {
    // One in the colour of its box makes the box bigger, as around buttons.
    for (const [side, color] of borders)
      paint(element, side, paper && isSame(color, background) ? paper : writeColor(adaptBorder(color, own)));
  }
  if (text && colors.hasText) {
    const adapted = adaptText(text, ground.color, Boolean(element.closest('a')), own);
    if (adapted !== text) paint(element, 'color', writeColor(adapted));
  }
  return ground;
}

function applyVorlixEmailDarkMode(): void {
  const { body } = document;
  if (!body) return;
  const elements = [body, ...Array.from(body.querySelectorAll<HTMLElement>(`:not(${UNTOUCHED})`))];
  elements.forEach(readOnce);
  pageColors ??= findPageColors();
  const grounds = new Map<Element | null, Ground>();
  const page: Ground = { color: surface, isPicture: false, isPage: true };
  for (const { alt, title, className, id, style } of Array.from(document.images)) {
    if (!style.boxShadow && CODE.test(`${alt} ${title} ${className} ${id}`))
      Object.assign(style, { backgroundColor: 'white', boxShadow: CODE_MARGIN });
  }
  for (const element of elements) {
    const behind = grounds.get(element.parentElement) ?? page;
    grounds.set(element, repaint(element, declared.get(element)!, behind));
  }
}

let isScheduled = false;

function scheduleVorlixEmailDarkMode(): void {
  if (isScheduled) return;
  isScheduled = true;
  requestAnimationFrame(() => {
    isScheduled = false;
    applyVorlixEmailDarkMode();
  });
}

function start(): void {
  applyVorlixEmailDarkMode();
  new MutationObserver(scheduleVorlixEmailDarkMode).observe(document.documentElement, {
    childList: true,
    subtree: true,
    attributes: true,
    attributeFilter: ['style', 'class'],
  });
}

if (document.readyState === 'loading') {
  document.addEventListener('readystatechange', readBodyColor, { once: true });
  document.addEventListener('DOMContentLoaded', start);
} else start();

export default '';

/**
 * Runs inside the pages of messages in the dark theme. Repaints what was designed for white paper. Pictures, and text
 * that stands on them, keep their colours.
 */
import { findOnPictures, onPictureArrival } from './backgroundPictures';
import { type DeclaredColors, readDeclaredColors } from './declaredColors';
import { readColor } from './drawnColors';
import {
  adaptBackground,
  adaptBorder,
  adaptText,
  type Color,
  flatten,
  type MailTheme,
  parseColor,
  writeColor,
} from './mailColors';
import { findPageColors } from './pageColors';

/** The application's colours. */
declare const theme: Record<keyof MailTheme, string> & {
  /** Only text is repainted; backgrounds and borders stay as they are. */
  isForText: boolean;
  /** The page shows the quoted part of a message. */
  isQuote: boolean;
};

const surface = parseColor(theme.surface) ?? { red: 33, green: 33, blue: 33, alpha: 1 };
const border = parseColor(theme.border) ?? { red: 255, green: 255, blue: 255, alpha: 0.1 };
const own: MailTheme = {
  text: parseColor(theme.text) ?? { red: 234, green: 235, blue: 237, alpha: 1 },
  link: parseColor(theme.link) ?? { red: 95, green: 124, blue: 255, alpha: 1 },
  surface,
  border: flatten(border, surface),
};

const BLACK: Color = { red: 0, green: 0, blue: 0, alpha: 1 };

const UNTOUCHED = 'style, script, svg, path, canvas, video, picture, source, svg *, picture *, video *';
/** Below this opacity, a background only tints the one behind the element, and stays. */
const MIN_ALPHA = 0.5;

/** Finds barcodes, such as those of tickets. Scanners need them on white, with a white margin. */
const CODE = /\b(?:qr|aztec|data ?matrix|(?:bar|qr|2d)[-_ ]?code)\b/i;
const CODE_MARGIN = '0 0 0 8px white';

/** The background on which an element's text and children stand. */
interface Ground {
  color: Color;
  isPicture: boolean;
  /** There is only the page itself behind the element. */
  isPage: boolean;
  /** The text colour that the nearest repainted element had. Who inherits that would now get the new one. */
  repainted?: Color;
  /** The new colour of the element's own background. */
  paper?: string;
}

const PAGE: Ground = { color: surface, isPicture: false, isPage: true };

const isSame = (one: Color | undefined, other: Color | undefined) =>
  one !== undefined && other !== undefined && writeColor(one) === writeColor(other);

/** The sender expects text to be black if he sets no colour for it. Then it has that of the application. */
const readMeant = (text: Color) => (isSame(text, own.text) ? BLACK : text);

/** The colours that an element gets, by CSS property. */
type Paint = Map<string, string>;

/** The original values in the `style` of repainted elements. */
const unpainted = new WeakMap<HTMLElement, Map<string, readonly [value: string, priority: string]>>();

/** An earlier run may have set other colours, before a picture behind the element was loaded. */
function apply(paint: Paint, element: HTMLElement): void {
  const { style } = element;
  const kept = unpainted.get(element) ?? new Map<string, readonly [value: string, priority: string]>();
  for (const [property, before] of kept) {
    if (paint.has(property)) continue;
    style.setProperty(property, ...before);
    kept.delete(property);
  }
  for (const [property, value] of paint) {
    const before = [style.getPropertyValue(property), style.getPropertyPriority(property)] as const;
    if (before[0] === value && before[1] === 'important') continue;
    if (!kept.has(property)) kept.set(property, before);
    style.setProperty(property, value, 'important');
  }
  if (kept.size > 0) unpainted.set(element, kept);
}

let pageColors: ReadonlySet<string> | undefined;

function repaintGround(
  paint: Paint,
  { background }: DeclaredColors,
  behind: Ground,
  isPicture: boolean,
): Ground {
  if (!background) return { ...behind, isPicture, paper: undefined };
  if (background.alpha < MIN_ALPHA) {
    return { ...behind, color: flatten(background, behind.color), isPicture, paper: undefined };
  }

  const isPageColor = behind.isPage && pageColors!.has(writeColor(background));
  const adapt = () => {
    if (isPicture || theme.isForText) return background;
    if (isPageColor) return undefined;
    // White paper on a background of another colour gets the surface's colour, so that it can still be told apart.
    return adaptBackground(background, own) ?? (isSame(behind.color, surface) ? undefined : surface);
  };
  const color = adapt();
  const paper = color ? writeColor(color) : 'transparent';
  if (color !== background) paint.set('background-color', paper);
  const isPage = isPageColor || isSame(background, surface);
  return { ...behind, color: color ?? behind.color, isPicture, isPage, paper };
}

function repaintBorders(
  paint: Paint,
  element: HTMLElement,
  { background, borders }: DeclaredColors,
  { paper }: Ground,
): void {
  for (const [side, color] of borders) {
    // A border in the colour of its box belongs to the box, as around buttons.
    const isPartOfBox = paper !== undefined && isSame(color, background);
    const isQuoteLine = theme.isQuote && side === 'border-left-color' && element.tagName === 'BLOCKQUOTE';
    const adapted = isQuoteLine ? own.link : adaptBorder(color, own);
    paint.set(side, isPartOfBox ? paper : writeColor(adapted));
  }
}

function repaintText(
  paint: Paint,
  element: HTMLElement,
  { text, hasText }: DeclaredColors,
  { color, repainted }: Ground,
): void {
  if (!text || !hasText) return;
  const adapted = adaptText(readMeant(text), color, Boolean(element.closest('a')), own);
  if (!isSame(adapted, text) || isSame(text, repainted)) paint.set('color', writeColor(adapted));
}

/**
 * Sets the sender's own text colour on a picture. Otherwise the text would inherit the light colour that the elements
 * around it were given.
 */
function keepText(paint: Paint, { text }: DeclaredColors): void {
  if (text) paint.set('color', writeColor(readMeant(text)));
}

function repaint(element: HTMLElement, behind: Ground, isPicture: boolean): Ground {
  const colors = readDeclaredColors(element);
  const paint: Paint = new Map();
  const ground = repaintGround(paint, colors, behind, isPicture);
  if (isPicture) {
    if (!behind.isPicture) keepText(paint, colors);
  } else {
    if (!theme.isForText) repaintBorders(paint, element, colors, ground);
    repaintText(paint, element, colors, ground);
  }
  apply(paint, element);
  return paint.has('color') ? { ...ground, repainted: colors.text } : ground;
}

function whitenCodes(): void {
  for (const { alt, title, className, id, style } of Array.from(document.images)) {
    if (!style.boxShadow && CODE.test(`${alt} ${title} ${className} ${id}`))
      Object.assign(style, { backgroundColor: 'white', boxShadow: CODE_MARGIN });
  }
}

let bodyColor: Color | undefined;

/** Reads the body's colour as the sender wrote it, before other scripts can change it. */
function readBodyColor(): void {
  bodyColor ??= readColor(getComputedStyle(document.body).backgroundColor);
}

function applyVorlixEmailDarkMode(): void {
  const { body } = document;
  if (!body) return;
  const elements = [body, ...Array.from(body.querySelectorAll<HTMLElement>(`:not(${UNTOUCHED})`))];
  // Reads the colours of all elements before the first is repainted, because elements inherit them.
  for (const element of elements) readDeclaredColors(element);
  const onPicture = findOnPictures(elements, (element) => readDeclaredColors(element).findPictures?.());
  pageColors ??= findPageColors(bodyColor, own);
  whitenCodes();
  const grounds = new Map<Element | null, Ground>();
  for (const element of elements) {
    const behind = grounds.get(element.parentElement) ?? PAGE;
    grounds.set(element, repaint(element, behind, onPicture.has(element)));
  }
}

/** Styles may give the first letter or line of an element a colour of its own. It takes that of its element. */
function releaseInitials(rules: CSSRuleList): void {
  for (const rule of Array.from(rules)) {
    if (rule instanceof CSSMediaRule) releaseInitials(rule.cssRules);
    if (!(rule instanceof CSSStyleRule) || !rule.selectorText.includes('::first-l')) continue;
    rule.style.setProperty('color', 'inherit', 'important');
    rule.style.setProperty('background', 'none', 'important');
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
  for (const { cssRules } of Array.from(document.styleSheets)) releaseInitials(cssRules);
  applyVorlixEmailDarkMode();
  onPictureArrival(scheduleVorlixEmailDarkMode);
  new MutationObserver(scheduleVorlixEmailDarkMode).observe(document.body, {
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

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

const UNTOUCHED = 'style, script, svg, path, img, canvas, video, picture, source, svg *, picture *, video *';
/** A paler background lets the one behind it decide. */
const MIN_ALPHA = 0.5;

/** What the sender declared, read before anything was repainted. */
interface Declared {
  background?: Color;
  text?: Color;
  border?: Color;
  hasPicture: boolean;
  hasText: boolean;
}

interface Ground {
  color: Color;
  isPicture: boolean;
}

const declared = new WeakMap<Element, Declared>();

function readDeclared(element: Element): Declared {
  const style = getComputedStyle(element);
  const widths = [
    style.borderTopWidth,
    style.borderRightWidth,
    style.borderBottomWidth,
    style.borderLeftWidth,
  ];
  const hasBorder = widths.some((width) => Number.parseFloat(width) > 0);
  return {
    background: parseColor(style.backgroundColor),
    text: parseColor(style.color),
    border: hasBorder ? parseColor(style.borderTopColor) : undefined,
    // The page's own surface takes the place of the body's.
    hasPicture:
      element !== document.body && (style.backgroundImage !== 'none' || element.hasAttribute('background')),
    hasText: Array.from(element.childNodes).some(
      (node) => node.nodeType === Node.TEXT_NODE && /\S/.test(node.nodeValue ?? ''),
    ),
  };
}

function paint({ style }: HTMLElement, property: string, value: string): void {
  const isSet =
    style.getPropertyPriority(property) === 'important' && style.getPropertyValue(property) === value;
  if (!isSet) style.setProperty(property, value, 'important');
}

const isPlain = (text: Color) => Boolean(plainText) && writeColor(text) === writeColor(plainText!);

function repaint(element: HTMLElement, colors: Declared, behind: Ground): Ground {
  const ground = { ...behind, isPicture: behind.isPicture || colors.hasPicture };
  const { background, border, text } = colors;
  if (background && background.alpha >= MIN_ALPHA) {
    const stays = ground.isPicture || theme.isForText;
    const adapted = stays ? background : adaptBackground(background, own);
    if (adapted) ground.color = adapted;
    if (adapted !== background)
      paint(element, 'background-color', adapted ? writeColor(adapted) : 'transparent');
  }
  if (ground.isPicture) {
    // What lies around it may have been given light text, which the picture would inherit.
    if (text && !behind.isPicture) paint(element, 'color', writeColor(isPlain(text) ? BLACK : text));
    return ground;
  }
  if (border && !theme.isForText) paint(element, 'border-color', writeColor(adaptBorder(border, own)));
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
  for (const element of elements) {
    if (!declared.has(element)) declared.set(element, readDeclared(element));
  }
  const grounds = new Map<Element | null, Ground>();
  const page: Ground = { color: surface, isPicture: false };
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

if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start);
else start();

export default '';

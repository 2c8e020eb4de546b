/**
 * Runs inside every mail page. The page never scrolls: its view is made as high as its content, so this script says how
 * high that is, whenever it changes. Content wider than the view is shrunk to it.
 */
import { getContrast, parseColor } from '../html/mailColors';
import { readPressedText } from './seenText';
import type { BridgeMessage, EmailBridgeOptions, ImageMessage } from './types';

declare const options: EmailBridgeOptions;
declare const postToApp: { (text: string): void; readText?: (link: Element, event: MouseEvent) => string };

/** An empty margin may stick out of the view so far before the content is shrunk. */
const FIT_SLACK_PX = 30;
const SCALE_SNAP = 0.999;
const HEIGHT_NEWS_PX = 2;
const SCALE_NEWS = 0.001;
const WIDE_TAGS = 'table, td, th, img, pre, blockquote, div';
const READY_CHECK_MS = 100;
const POST_DELAY_MS = 60;
const COPIED_MS = 2000;
/** A letter that is higher has to be as long as it is high. */
const LONG_HEIGHT = 5000;
/** Of a dark ground to the application's light one, or the other way round. */
const OTHER_GROUND_CONTRAST = 2;
const OWN_GROUND_PADDING = '4px 12px';
const LONG_WORDS = /\S{12,}/g;
const ENDLESS_WORD = 10_000;
/** Of a letter's height. */
const LETTER_WIDTH = 0.55;
/** Of the view. */
const WIDEST_WORD = 0.6;

const minScale = Math.min(1, Math.max(0.1, options.minScale ?? 0.35));
const readyTimeoutMs = Math.max(0, Math.round(options.readyTimeoutMs));
const root = document.documentElement;

/** Of the unscaled content. Unknown again after whatever can change it. */
let naturalWidth: number | null = null;
let viewWidth = 0;
/** Of the content as it was last fitted: it changes when something outgrows its place. */
let fittedWidth = 0;
let scale = 1;
/** Of the one that moves content sideways. */
let barHeight = 0;
let isReady = false;
let isPainted = false;
let posted = { height: 0, ready: false, painted: false, scale: 1 };
let postTimer: ReturnType<typeof setTimeout> | undefined;
let readyTimer: ReturnType<typeof setTimeout> | undefined;

const getTarget = () => document.querySelector<HTMLElement>('.reader-content-body') ?? document.body;

const send = (message: BridgeMessage) => postToApp(JSON.stringify(message));

function applyScale(target: HTMLElement): void {
  const isScaled = scale < 1;
  target.classList.toggle('email-scaled', isScaled);
  target.style.transform = isScaled ? `scale(${scale})` : 'none';
  target.style.transformOrigin = isScaled ? 'top left' : '';
  target.style.width = isScaled ? `${100 / scale}%` : '100%';
  target.style.maxWidth = isScaled ? 'none' : '100%';
}

/** Whether what is wider than its box is meant to be: a line that ends in dots, or a box to scroll in. */
function isFrame(element: Element): boolean {
  const { overflowX, textOverflow } = getComputedStyle(element);
  return /auto|scroll/.test(overflowX) || (overflowX !== 'visible' && textOverflow === 'ellipsis');
}

/** Only what is drawn counts: a responsive letter keeps widths in its attributes that its own rules overrule. */
function measureContentWidth(target: HTMLElement): number {
  const { left } = target.getBoundingClientRect();
  let width = Math.max(document.body.scrollWidth, root.scrollWidth, target.scrollWidth);
  let frame: Element | undefined;
  for (const element of Array.from(target.querySelectorAll(WIDE_TAGS))) {
    if (frame?.contains(element)) continue;
    const box = element.getBoundingClientRect();
    if (box.width === 0 || box.height === 0) continue;
    width = Math.max(width, box.right - left);
    if (element.scrollWidth <= element.clientWidth + 1) continue;
    if (isFrame(element)) frame = element;
    else width = Math.max(width, box.left - left + element.scrollWidth);
  }
  return Math.ceil(width);
}

/** Whether something to read would lose its end at the edge of the view, as an amount at the right of a table. */
function isCutOff(target: HTMLElement): boolean {
  const isOutside = (place: Range | Element) => place.getBoundingClientRect().right > viewWidth + 1;
  const words = document.createRange();
  const texts = document.createTreeWalker(target, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    words.selectNodeContents(texts.currentNode);
    if (isOutside(words)) return true;
  }
  return Array.from(document.images).some(isOutside);
}

function fitToWidth(target: HTMLElement): void {
  if (root.getAttribute('data-vorlix-mobile-scale') !== 'true') return;
  // Not the window's width, which moves while a page is zoomed.
  const width = root.clientWidth || window.innerWidth;
  const isFitted = naturalWidth !== null && width === viewWidth && target.scrollWidth === fittedWidth;
  if (width === 0 || isFitted) return;
  viewWidth = width;
  scale = 1;
  // Without a paint between, so that nobody sees the content at its natural width.
  applyScale(target);
  naturalWidth = measureContentWidth(target);
  const excess = naturalWidth - viewWidth;
  if (excess > FIT_SLACK_PX || (excess > 1 && isCutOff(target))) {
    const wanted = Math.max(minScale, viewWidth / naturalWidth);
    if (wanted < SCALE_SNAP) {
      scale = wanted;
      applyScale(target);
    }
  }
  fittedWidth = target.scrollWidth;
  // What can't be shrunk any further is moved with a finger.
  const isWider = naturalWidth * scale > viewWidth + FIT_SLACK_PX;
  document.body.style.overflowX = isWider ? 'auto' : 'visible';
  barHeight = isWider ? measureScrollBar() : 0;
}

/** A finger needs none, a mouse does. The body itself can't tell: in old documents it is as high as its view. */
function measureScrollBar(): number {
  const probe = document.createElement('div');
  probe.style.cssText = 'position: absolute; visibility: hidden; width: 50px; height: 50px; overflow: scroll';
  root.append(probe);
  const height = probe.offsetHeight - probe.clientHeight;
  probe.remove();
  return height;
}

/** No text and no picture needs more. */
function getMostHeight(): number {
  const { body, images } = document;
  const pictures = Array.from(images).reduce((sum, { naturalHeight }) => sum + naturalHeight, 0);
  const letters = body.textContent.length;
  return LONG_HEIGHT + 24 * letters + 400 * body.getElementsByTagName('*').length + pictures;
}

/** A few words in a box of a million pixels are a trap. The box becomes as high as its words, so that none is out of reach. */
function limitHeight(target: HTMLElement): number {
  const mostHeight = getMostHeight();
  if (readHeight(target) <= mostHeight) return readHeight(target);
  for (const element of Array.from(target.querySelectorAll<HTMLElement>('*'))) {
    if (!(element.offsetHeight > LONG_HEIGHT)) continue;
    element.style.setProperty('height', 'auto', 'important');
    element.style.setProperty('min-height', '0', 'important');
  }
  return Math.min(readHeight(target), mostHeight);
}

/** Never the root's own height: that is the height of the view, which then could not shrink. */
const readHeight = (target: HTMLElement) => Math.max(target.scrollHeight, target.offsetHeight);

function measureHeight(target: HTMLElement): number {
  const { body } = document;
  const { paddingTop, paddingBottom } = getComputedStyle(body);
  const padding = target === body ? 0 : Number.parseFloat(paddingTop) + Number.parseFloat(paddingBottom);
  const height = readHeight(target) > LONG_HEIGHT ? limitHeight(target) : readHeight(target);
  return Math.ceil(height * scale + padding + barHeight);
}

function post(): void {
  clearTimeout(postTimer);
  postTimer = undefined;
  const target = getTarget();
  // Before its view has a size, a page has none either. It is measured as soon as it gets one.
  if (!target || !root.clientWidth) return;
  fitToWidth(target);
  const height = Math.max(measureHeight(target), isReady ? 1 : 0);
  if (!(height > 0)) return;
  const isNews =
    isReady !== posted.ready ||
    isPainted !== posted.painted ||
    Math.abs(height - posted.height) > HEIGHT_NEWS_PX ||
    Math.abs(scale - posted.scale) > SCALE_NEWS;
  if (!isNews) return;
  posted = { height, ready: isReady, painted: isPainted, scale };
  send({ ...posted, source: options.source });
}

/** A picture that comes late pushes what stands below it away, perhaps from under somebody's eyes. */
function tellGrowth(pictures: Element[], distance: number): void {
  const isShown = posted.height > 0;
  post();
  if (!isShown || !(distance > 0)) return;
  const top = Math.min(...pictures.map((picture) => picture.getBoundingClientRect().top));
  send({ type: 'grown', top, distance, source: options.source });
}

function postSoon(): void {
  postTimer ??= setTimeout(post, POST_DELAY_MS);
}

function remeasure(): void {
  naturalWidth = null;
  postSoon();
}

function waitForPictures(): void {
  clearTimeout(readyTimer);
  const start = Date.now();
  const check = () => {
    const isComplete =
      document.readyState === 'complete' && Array.from(document.images).every((image) => image.complete);
    if (!isComplete && Date.now() - start < readyTimeoutMs) {
      readyTimer = setTimeout(check, READY_CHECK_MS);
      return;
    }
    isReady = true;
    naturalWidth = null;
    post();
  };
  check();
}

/** The page is complete once more when the picture has its place: only then is its height the letter's. */
function showPicture({ data }: MessageEvent<unknown>): void {
  if (typeof data !== 'string') return;
  const { place, source }: ImageMessage = JSON.parse(data);
  const places = Array.from(document.images).filter((image) => image.getAttribute('src')?.endsWith(place));
  if (places.length === 0) return;
  isReady = false;
  post();
  for (const image of places) image.src = source;
  waitForPictures();
}

const readGround = (element: Element) => {
  const { backgroundColor, backgroundImage } = getComputedStyle(element);
  return { color: parseColor(backgroundColor), hasPicture: backgroundImage !== 'none' };
};

/** Whether the letter stands on a ground of its own that makes its text readable: light text needs the dark one below it. */
function keepsOwnGround(): boolean {
  const surface = parseColor(options.backgroundColor);
  if (!options.keepsGround || !surface) return false;
  return [document.body, root].some((element) => {
    const { color, hasPicture } = readGround(element);
    return hasPicture || (color && getContrast(color, surface) > OTHER_GROUND_CONTRAST);
  });
}

function applyTheme(): void {
  const { body } = document;
  const { backgroundColor, bodyPadding = '0', bodyColor } = options;
  // The page itself doesn't scroll. The body may hold more than its own height: what stands at a fixed place adds nothing to it.
  Object.assign(body.style, { margin: '0', padding: bodyPadding, overflow: 'visible' });
  root.style.overflow = 'hidden';
  if (keepsOwnGround()) {
    root.setAttribute('data-vorlix-ground', 'own');
    // Then the body's reaches to the ends of the view.
    const { color, hasPicture } = readGround(body);
    if (color || hasPicture) root.style.background = 'none';
    if (bodyPadding === '0') body.style.padding = OWN_GROUND_PADDING;
  } else {
    body.style.background = backgroundColor;
    root.style.background = backgroundColor;
    if (bodyColor) body.style.color = bodyColor;
  }
}

/** A link to a place in the letter: whoever shows the page scrolls there. */
function handlePlace(event: MouseEvent): void {
  const href = (event.target as Element).closest?.('a, area')?.getAttribute('href')?.trim();
  if (!href?.startsWith('#')) return;
  event.preventDefault();
  event.stopPropagation();
  const name = decodePlace(href.slice(1));
  const place = name ? findPlace(name) : root;
  if (place) send({ type: 'place', top: place.getBoundingClientRect().top, source: options.source });
}

function decodePlace(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

const findPlace = (name: string) =>
  document.getElementById(name) ??
  document.querySelector(`a[name="${CSS.escape(name)}"]`) ??
  (name.toLowerCase() === 'top' ? root : null);

/** Templates of the service have buttons that copy a text. The page only names it; the application copies. */
function handleCopy(event: MouseEvent): void {
  const button = (event.target as Element).closest?.<HTMLElement>('.vm-copy-btn');
  if (!button) return;
  event.preventDefault();
  event.stopPropagation();
  const target = button.getAttribute('data-copy-target');
  if (!target || button.hasAttribute('disabled')) return;
  send({ type: 'copyTemplate', target, source: options.source });

  const label = button.querySelector('.vm-copy-label');
  if (!label) return;
  const text = label.textContent;
  label.textContent = 'Copied';
  button.setAttribute('disabled', 'true');
  button.style.opacity = '0.6';
  setTimeout(() => {
    label.textContent = text;
    button.removeAttribute('disabled');
    button.style.opacity = '';
  }, COPIED_MS);
}

/** An address, a key or a word in huge letters would hold its column open beyond the view, and the letter be shrunk to it. */
function breakLongWords(): void {
  if (!document.querySelector('td, th')) return;
  const widest = WIDEST_WORD * (root.clientWidth || screen.width);
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { nodeValue, parentElement } = texts.currentNode;
    const words = parentElement && nodeValue?.match(LONG_WORDS);
    if (!words) continue;
    const length = words.reduce((longest, word) => Math.max(longest, word.length), 0);
    const letterWidth = LETTER_WIDTH * Number.parseFloat(getComputedStyle(parentElement).fontSize);
    if (length * letterWidth > widest) parentElement.style.overflowWrap = 'anywhere';
  }
}

/** Looks only where a word of that length would have to be. */
function hasEndlessWord(text: string): boolean {
  let start = 0;
  while (start + ENDLESS_WORD < text.length) {
    let place = start + ENDLESS_WORD;
    while (place > start && /\S/.test(text[place]!)) place--;
    if (place === start) return true;
    start = place;
  }
  return false;
}

/** With `dir="auto"` in its source, the browser would go through all of a long text again for each piece that it reads. */
function chooseDirection(target: HTMLElement): void {
  if (target.dataset.vorlixDirection !== 'auto') return;
  target.dir = 'auto';
  target.dir = getComputedStyle(target).direction;
}

function start(): void {
  root.style.display = '';
  chooseDirection(getTarget());
  applyTheme();
  // Letters that are fitted to each other are fitted anew for each line of their word: that can take minutes.
  if (hasEndlessWord(document.body.textContent)) root.style.fontKerning = 'none';
  breakLongWords();
  post();
  waitForPictures();
  // Two frames after it was laid out the text is there to see.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      isPainted = true;
      post();
    }),
  );
  // Whatever makes the letter higher or lower, and its first layout, which a busy phone may do late.
  let height = readHeight(getTarget());
  const sizes = new ResizeObserver((changes) => {
    const before = height;
    height = readHeight(getTarget());
    const pictures = changes.map(({ target }) => target).filter(({ tagName }) => tagName === 'IMG');
    if (pictures.length > 0) tellGrowth(pictures, (height - before) * scale);
    else postSoon();
  });
  for (const element of [getTarget(), ...Array.from(document.images)]) sizes.observe(element);
  // Neither style nor class: this script and the one that darkens colours write them.
  new MutationObserver(remeasure).observe(document.body, {
    childList: true,
    subtree: true,
    attributes: true,
    attributeFilter: ['src', 'width', 'height', 'open'],
  });
  document.fonts.ready.then(remeasure);
}

// Nobody sees a letter before all of it is there. Until then a long one would be laid out anew with each piece that comes.
if (document.readyState === 'loading') root.style.display = 'none';
postToApp.readText = readPressedText;
send({ type: 'started', source: options.source });
// Of pictures. They do not bubble, but they can be caught on their way down.
document.addEventListener('load', postSoon, true);
document.addEventListener('error', postSoon, true);
window.addEventListener('load', remeasure);
window.addEventListener('resize', postSoon);
window.addEventListener('message', showPicture);
// Before the links of the page are.
window.addEventListener('click', handleCopy, true);
window.addEventListener('click', handlePlace, true);
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start);
else start();

export default '';

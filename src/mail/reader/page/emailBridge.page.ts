/**
 * Runs inside every mail page. The page never scrolls, because its view is as high as its content. This script reports
 * that height after each change. It also shrinks content that is wider than the view.
 */

import { passBodyLayout } from './script/bodyLayout';
import { limitHeight, readHeight } from './script/contentHeight';
import { deadenFields } from './script/deadFields';
import { endRequests } from './script/endRequests';
import { layGround } from './script/ground';
import { refuseHugePictures } from './script/hugePictures';
import { fitImageMaps } from './script/imageMaps';
import { fitLinkColors } from './script/linkColors';
import { readPressedTexts } from './script/pressedTexts';
import { takePresses } from './script/presses';
import { createWidthFitting } from './script/widthFitting';
import { tameWords } from './script/words';
import type { BridgeMessage, EmailBridgeOptions, ImageMessage } from './types';

declare const options: EmailBridgeOptions;
declare const postToApp: { (text: string): void; readTexts?: (link: Element, event: MouseEvent) => string[] };

const HEIGHT_NEWS_PX = 2;
const SCALE_NEWS = 0.001;
const READY_CHECK_MS = 100;
const POST_DELAY_MS = 60;

const { source } = options;
const readyTimeoutMs = Math.max(0, Math.round(options.readyTimeoutMs));
const root = document.documentElement;
const fitWidth = createWidthFitting(Math.min(1, Math.max(0.1, options.minScale ?? 0.35)));

let isReady = false;
let isPainted = false;
let posted = { height: 0, ready: false, painted: false, scale: 1 };
let postTimer: ReturnType<typeof setTimeout> | undefined;
let readyTimer: ReturnType<typeof setTimeout> | undefined;

const getTarget = () => document.querySelector<HTMLElement>('.reader-content-body') ?? document.body;

const send = (message: BridgeMessage) => postToApp(JSON.stringify(message));

function measureHeight(target: HTMLElement, scale: number): number {
  const { body } = document;
  const { paddingTop, paddingBottom } = getComputedStyle(body);
  const padding = target === body ? 0 : Number.parseFloat(paddingTop) + Number.parseFloat(paddingBottom);
  return limitHeight(target) * scale + padding;
}

function post(): void {
  clearTimeout(postTimer);
  postTimer = undefined;
  const target = getTarget();
  // Without a size of the view the page can't be measured. A resize event follows.
  if (!target || !root.clientWidth) return;
  const { scale, barHeight } = fitWidth(target);
  const height = Math.max(Math.ceil(measureHeight(target, scale) + barHeight), isReady ? 1 : 0);
  if (!(height > 0)) return;
  const isNews =
    isReady !== posted.ready ||
    isPainted !== posted.painted ||
    Math.abs(height - posted.height) > HEIGHT_NEWS_PX ||
    Math.abs(scale - posted.scale) > SCALE_NEWS;
  if (!isNews) return;
  posted = { height, ready: isReady, painted: isPainted, scale };
  send({ ...posted, source });
}

function postSoon(): void {
  postTimer ??= setTimeout(post, POST_DELAY_MS);
}

/** A picture that loads late moves the text below it. The application scrolls by the same distance. */
function tellGrowth(pictures: Element[], distance: number): void {
  const isShown = posted.height > 0;
  post();
  if (!isShown || !(distance > 0)) return;
  const top = Math.min(...pictures.map((picture) => picture.getBoundingClientRect().top));
  send({ type: 'grown', top, distance, source });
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
    post();
  };
  check();
}

/** Shows a fetched picture at its place. Until it is drawn the page isn't complete, because its height will change. */
function showPicture({ data }: MessageEvent<unknown>): void {
  if (typeof data !== 'string') return;
  const { place, source: address }: ImageMessage = JSON.parse(data);
  const places = Array.from(document.images).filter((image) => image.getAttribute('src')?.endsWith(place));
  if (places.length === 0) return;
  isReady = false;
  post();
  for (const image of places) image.src = address;
  waitForPictures();
}

/**
 * Sets `dir="auto"` only when the whole message is there. Otherwise the browser would examine a long text again with
 * each part that arrives.
 */
function chooseDirection(target: HTMLElement): void {
  if (target.dataset.vorlixDirection !== 'auto') return;
  target.dir = 'auto';
  target.dir = getComputedStyle(target).direction;
}

/** Reports the height whenever the size of the message or of a picture changes, and after the first layout. */
function watchSizes(): void {
  let height = readHeight(getTarget());
  const sizes = new ResizeObserver((changes) => {
    const before = height;
    height = readHeight(getTarget());
    const pictures = changes.map(({ target }) => target).filter(({ tagName }) => tagName === 'IMG');
    if (pictures.length > 0) tellGrowth(pictures, (height - before) * posted.scale);
    else postSoon();
  });
  for (const element of [getTarget(), ...Array.from(document.images)]) sizes.observe(element);
  // `style` and `class` are left out: this script and the one for the dark theme write them.
  new MutationObserver(postSoon).observe(document.body, {
    childList: true,
    subtree: true,
    attributes: true,
    attributeFilter: ['src', 'width', 'height', 'open'],
  });
  document.fonts.ready.then(postSoon);
}

function start(): void {
  root.style.display = '';
  chooseDirection(getTarget());
  passBodyLayout(getTarget());
  layGround(options);
  if (options.keepsGround) fitLinkColors();
  deadenFields();
  fitImageMaps();
  tameWords();
  post();
  // The layout above has made the browser request all pictures of the message.
  endRequests();
  waitForPictures();
  // The text is visible two frames after its layout.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      isPainted = true;
      post();
    }),
  );
  watchSizes();
}

// Hidden until the whole message has been read. Otherwise the browser would lay it out again with each part that
// arrives.
if (document.readyState === 'loading') root.style.display = 'none';
postToApp.readTexts = readPressedTexts;
send({ type: 'started', source });
refuseHugePictures(options.mostPixels);
// The pictures' events. They don't bubble, but a capturing listener gets them.
document.addEventListener('load', postSoon, true);
document.addEventListener('error', postSoon, true);
window.addEventListener('load', postSoon);
window.addEventListener('resize', postSoon);
window.addEventListener('message', showPicture);
takePresses({
  onPlace: (top) => send({ type: 'place', top, source }),
  onCopy: (target) => send({ type: 'copyTemplate', target, source }),
});
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', start);
else start();

export default '';

/** In pixels. An empty margin may exceed the view by this much before the content is scaled down. */
const FIT_SLACK_PX = 30;
const SCALE_SNAP = 0.999;
const WIDE_TAGS = 'table, td, th, img, pre, blockquote, div';

const root = document.documentElement;

/** The edge at which wide content begins. It reaches beyond the view at the other one. */
type Edge = 'left' | 'right';

const findHeldEdge = ({ parentElement }: HTMLElement): Edge =>
  getComputedStyle(parentElement ?? root).direction === 'rtl' ? 'right' : 'left';

interface WidthFitting {
  /** Scales the content down if it is wider than the view. Does nothing while neither has changed. */
  fit: (target: HTMLElement) => { scale: number; barHeight: number };
  /** The next `fit` measures again. */
  forget: () => void;
}

export function createWidthFitting(minScale: number): WidthFitting {
  /** The width of the unscaled content. */
  let naturalWidth: number | null = null;
  let viewWidth = 0;
  /** `scrollWidth` after the last fitting. Another value means that the content has grown since. */
  let fittedWidth = 0;
  let scale = 1;
  /** Height of the horizontal scroll bar. */
  let barHeight = 0;

  function measure(target: HTMLElement): void {
    if (root.getAttribute('data-vorlix-mobile-scale') !== 'true') return;
    // Not the window's width, which moves while a page is zoomed.
    const width = root.clientWidth || window.innerWidth;
    const isFitted = naturalWidth !== null && width === viewWidth && target.scrollWidth === fittedWidth;
    if (width === 0 || isFitted) return;
    viewWidth = width;
    const edge = findHeldEdge(target);
    // The browser doesn't paint between these steps, so the unscaled content is never visible.
    applyScale(target, 1, edge);
    naturalWidth = measureContentWidth(target, edge);
    scale = chooseScale(target, naturalWidth, viewWidth, minScale, edge);
    if (scale < 1) applyScale(target, scale, edge);
    fittedWidth = target.scrollWidth;
    // Content that is still too wide at the smallest scale can be scrolled sideways.
    const isWider = naturalWidth * scale > viewWidth + FIT_SLACK_PX;
    document.body.style.overflowX = isWider ? 'auto' : 'visible';
    barHeight = isWider ? measureScrollBar() : 0;
  }

  return {
    fit(target) {
      measure(target);
      return { scale, barHeight };
    },
    forget() {
      naturalWidth = null;
    },
  };
}

function chooseScale(
  target: HTMLElement,
  width: number,
  viewWidth: number,
  minScale: number,
  edge: Edge,
): number {
  const excess = width - viewWidth;
  if (excess <= 1 || (excess <= FIT_SLACK_PX && !isCutOff(target, viewWidth, edge))) return 1;
  const scale = Math.max(minScale, viewWidth / width);
  return scale < SCALE_SNAP ? scale : 1;
}

function applyScale(target: HTMLElement, scale: number, edge: Edge): void {
  const isScaled = scale < 1;
  target.classList.toggle('email-scaled', isScaled);
  target.style.transform = isScaled ? `scale(${scale})` : 'none';
  target.style.transformOrigin = isScaled ? `top ${edge}` : '';
  target.style.width = isScaled ? `${100 / scale}%` : '100%';
  target.style.maxWidth = isScaled ? 'none' : '100%';
}

/** Whether an element cuts off its content on purpose: a line that ends in dots, or a box that scrolls. */
function isFrame(element: Element): boolean {
  const { overflowX, textOverflow } = getComputedStyle(element);
  return /auto|scroll/.test(overflowX) || (overflowX !== 'visible' && textOverflow === 'ellipsis');
}

/** Measures what is drawn. Responsive messages have `width` attributes that their styles replace. */
function measureContentWidth(target: HTMLElement, edge: Edge): number {
  const held = target.getBoundingClientRect()[edge];
  const measureReach = ({ left, right }: DOMRect) => (edge === 'left' ? right - held : held - left);
  let width = Math.max(document.body.scrollWidth, root.scrollWidth, target.scrollWidth);
  let frame: Element | undefined;
  for (const element of Array.from(target.querySelectorAll(WIDE_TAGS))) {
    if (frame?.contains(element)) continue;
    const box = element.getBoundingClientRect();
    if (box.width === 0 || box.height === 0) continue;
    width = Math.max(width, measureReach(box));
    if (element.scrollWidth <= element.clientWidth + 1) continue;
    if (isFrame(element)) frame = element;
    else width = Math.max(width, measureReach(box) - box.width + element.scrollWidth);
  }
  return Math.ceil(width);
}

/** Whether a text or picture would be cut off at the edge of the view, such as an amount in the last column. */
function isCutOff(target: HTMLElement, viewWidth: number, edge: Edge): boolean {
  const isOutside = (place: Range | Element) => {
    const { left, right } = place.getBoundingClientRect();
    return edge === 'left' ? right > viewWidth + 1 : left < -1;
  };
  const words = document.createRange();
  const texts = document.createTreeWalker(target, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    words.selectNodeContents(texts.currentNode);
    if (isOutside(words)) return true;
  }
  return Array.from(document.images).some(isOutside);
}

/** Zero on phones. It is measured with an element of its own, since in old documents the body is as high as the view. */
function measureScrollBar(): number {
  const probe = document.createElement('div');
  probe.style.cssText = 'position: absolute; visibility: hidden; width: 50px; height: 50px; overflow: scroll';
  root.append(probe);
  const height = probe.offsetHeight - probe.clientHeight;
  probe.remove();
  return height;
}

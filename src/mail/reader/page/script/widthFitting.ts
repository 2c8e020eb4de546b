import { FIT_SLACK_PX, narrowParts } from './narrowing';
import { keepProportions } from './pictureSizes';
import { createStyleChanges } from './styleChanges';
import { findStiffTables, isTooWide } from './wideParts';

const SCALE_SNAP = 0.999;

const root = document.documentElement;

/** Returns a function that makes the content fit into the view. It does nothing while neither has changed its size. */
export function createWidthFitting(minScale: number) {
  let viewWidth = 0;
  /** The size of the content after the last fitting. */
  let fitted = { width: 0, height: 0 };
  let scale = 1;
  /** Height of the horizontal scroll bar. */
  let barHeight = 0;
  const changes = createStyleChanges();

  function fitContent(target: HTMLElement): void {
    // Not the window's width, which moves while a page is zoomed.
    const width = root.clientWidth || window.innerWidth;
    const isFitted = target.scrollWidth === fitted.width && target.scrollHeight === fitted.height;
    if (width === 0 || (width === viewWidth && isFitted)) return;
    viewWidth = width;
    // The browser doesn't paint between these steps, so the unchanged content is never visible.
    changes.undo();
    applyScale(target, 1);
    for (const table of findStiffTables(target)) changes.make(table, { 'table-layout': 'auto' });
    scale = isTooWide(target) ? chooseScale(target) : 1;
    if (scale < 1) applyScale(target, scale);
    keepProportions(changes);
    fitted = { width: target.scrollWidth, height: target.scrollHeight };
    // Content that is still too wide at the smallest scale can be scrolled sideways.
    const isWider = fitted.width * scale > viewWidth + FIT_SLACK_PX;
    document.body.style.overflowX = isWider ? 'auto' : 'visible';
    barHeight = isWider ? measureScrollBar() : 0;
  }

  function chooseScale(target: HTMLElement): number {
    const view = target.clientWidth;
    const chosen = Math.max(minScale, view / narrowParts(target, minScale, changes));
    return chosen < SCALE_SNAP ? chosen : 1;
  }

  return (target: HTMLElement) => {
    if (root.getAttribute('data-vorlix-mobile-scale') === 'true') fitContent(target);
    return { scale, barHeight };
  };
}

function applyScale(target: HTMLElement, scale: number): void {
  const isScaled = scale < 1;
  // Wide content begins at one edge, and reaches beyond the view at the other one.
  const edge =
    isScaled && getComputedStyle(target.parentElement ?? root).direction === 'rtl' ? 'right' : 'left';
  target.classList.toggle('email-scaled', isScaled);
  target.style.transform = isScaled ? `scale(${scale})` : 'none';
  target.style.transformOrigin = isScaled ? `top ${edge}` : '';
  target.style.width = isScaled ? `${100 / scale}%` : '100%';
  target.style.maxWidth = isScaled ? 'none' : '100%';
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

import { keepProportions } from './pictureSizes';
import {
  findSqueezed,
  hasContent,
  hasTextBeside,
  isCutOff,
  NARROW_COLUMN,
  readTextSize,
} from './seenContent';
import { createStyleChanges } from './styleChanges';
import { findStiffTables, findWideParts, getWidth, isTooWide, type WidePart } from './wideParts';

/** In pixels. An empty margin may exceed the page by this much. */
const FIT_SLACK_PX = 30;
const SCALE_SNAP = 0.999;
/** In pixels. If the text of a table became smaller than this, the table is scrolled sideways instead. */
const SMALLEST_TEXT = 9;

const root = document.documentElement;

interface WidthFitting {
  /** Makes the content fit into the view. Does nothing while neither has changed. */
  fit: (target: HTMLElement) => { scale: number; barHeight: number };
  /** The next `fit` measures again. */
  forget: () => void;
}

export function createWidthFitting(minScale: number): WidthFitting {
  let isKnown = false;
  let viewWidth = 0;
  /** `scrollWidth` after the last fitting. Another value means that the content has grown since. */
  let fittedWidth = 0;
  let scale = 1;
  /** Height of the horizontal scroll bar. */
  let barHeight = 0;
  const changes = createStyleChanges();

  function measure(target: HTMLElement): void {
    if (root.getAttribute('data-vorlix-mobile-scale') !== 'true') return;
    // Not the window's width, which moves while a page is zoomed.
    const width = root.clientWidth || window.innerWidth;
    if (width === 0 || (isKnown && width === viewWidth && target.scrollWidth === fittedWidth)) return;
    isKnown = true;
    viewWidth = width;
    // The browser doesn't paint between these steps, so the unchanged content is never visible.
    changes.undo();
    applyScale(target, 1);
    for (const table of findStiffTables(target)) {
      for (const part of [table, ...Array.from(table.querySelectorAll('table'))]) {
        changes.make(part, { 'table-layout': 'auto' });
      }
    }
    scale = isTooWide(target) ? narrow(target) : 1;
    if (scale < 1) applyScale(target, scale);
    keepProportions(changes);
    fittedWidth = target.scrollWidth;
    // Content that is still too wide at the smallest scale can be scrolled sideways.
    const isWider = fittedWidth * scale > viewWidth + FIT_SLACK_PX;
    document.body.style.overflowX = isWider ? 'auto' : 'visible';
    barHeight = isWider ? measureScrollBar() : 0;
  }

  /** Gives parts at most their place on the page, which may itself be wider than the view. */
  function hold(parts: readonly WidePart[], excess = 0): void {
    for (const { element, room } of parts) {
      changes.make(element, {
        'box-sizing': 'border-box',
        'max-width': `${room + excess}px`,
        'min-width': '0',
      });
    }
  }

  /**
   * Makes single parts narrower, so that the text beside them keeps its size. Returns the scale for the whole message if
   * that isn't enough, or if the message is one page of a fixed width.
   */
  function narrow(target: HTMLElement): number {
    const view = target.clientWidth;
    const area = target.getBoundingClientRect();
    const { pictures, tables, boxes, misfits } = findWideParts(target);
    const pages = boxes.filter(
      ({ element, room, width }) =>
        hasContent(element) && (width > room + FIT_SLACK_PX || isCutOff(element, area)),
    );
    const isPage = new Set(pages.map(({ element }) => element));
    if (pages.length > 0 && !hasTextBeside(target, isPage)) {
      const width = Math.max(...pages.map((page) => page.width + view - page.room));
      hold([...pictures, ...boxes.filter(({ element }) => !isPage.has(element))], width - view);
      return Math.max(minScale, view / width);
    }

    hold([...boxes, ...tables, ...pictures]);
    for (const [element, styles] of misfits) changes.make(element, styles);
    for (const { element, room, width } of pages) {
      if (getWidth(element) <= room + 1 && findSqueezed(element).length === 0) continue;
      changes.make(element, { 'max-width': 'none', zoom: String(Math.max(minScale, room / width)) });
    }
    for (const { element, room, width } of tables) {
      const squeezed = getWidth(element) < width ? findSqueezed(element) : [];
      for (const column of squeezed) changes.make(column, { 'min-width': `${NARROW_COLUMN}px` });
      const part = room / getWidth(element);
      if (part >= 1) continue;
      if (part * readTextSize(element) >= SMALLEST_TEXT) changes.make(element, { zoom: String(part) });
      else changes.make(element, { display: 'block', width: 'auto', 'overflow-x': 'auto' });
    }
    const width = target.scrollWidth;
    if (width <= view + FIT_SLACK_PX && !isCutOff(target, area)) return 1;
    const chosen = Math.max(minScale, view / width);
    return chosen < SCALE_SNAP ? chosen : 1;
  }

  return {
    fit(target) {
      measure(target);
      return { scale, barHeight };
    },
    forget() {
      isKnown = false;
    },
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

import type { RowKey } from '../emailListItem';
import type { SwipeNews } from './useSwipeGestures';

/** The rows that a finger has touched and that may therefore stand aside, with what closes each. */
const displacedRows = new Map<object, () => void>();

/** Returns the end of it. */
function registerRow(row: object, close: () => void): () => void {
  displacedRows.set(row, close);
  return () => displacedRows.delete(row);
}

/** At most one row of the screen is open. */
function closeOtherRows(row: object): void {
  for (const [other, close] of displacedRows) if (other !== row) close();
}

/** Other rows are on screen now. */
export function closeAllRows(): void {
  for (const close of displacedRows.values()) close();
}

/** Within this time the press arrives whose touch has closed the row. */
const PRESS_DELAY_MS = 150;

/** What the list around a row hears of it. */
export interface SwipeReports {
  onSwipeOpenChange?: (key: RowKey, isOpen: boolean) => void;
  onSwipeGestureActiveChange?: (key: RowKey, isActive: boolean) => void;
}

export interface RowReports extends SwipeReports {
  key: RowKey;
  /** The finger has carried the row all the way, off one of its sides. */
  onFullSwipe: (side: 'left' | 'right') => void;
}

/** What is drawn of it beside its content. */
export interface RowLook {
  isOpen: boolean;
  /** The actions below are made for rows that somebody has touched. */
  hasActions: boolean;
}

interface RowView {
  show: (look: Partial<RowLook>) => void;
  /** Lets it go back by itself. */
  springBack: () => void;
  /** Puts it to rest at once. */
  rest: () => void;
}

/** One row of the list for as long as its cell lives, whatever messages it shows meanwhile. */
export function createRowSwipe({ show, springBack, rest }: RowView) {
  let reports: RowReports;
  let isTouched = false;
  let isOpen = false;
  let isDragged = false;
  /** Since the last touch-down. */
  let wasDragged = false;
  let unregister = () => {};
  let closing: ReturnType<typeof setTimeout> | undefined;

  /** A tap closes the row before it arrives as a press on it: until then the row still counts as open for its content. */
  function setOpen(open: boolean, isByTap = false, key = reports.key): void {
    if (open === isOpen) return;
    isOpen = open;
    clearTimeout(closing);
    if (isByTap) closing = setTimeout(() => show({ isOpen: open }), PRESS_DELAY_MS);
    else show({ isOpen: open });
    reports.onSwipeOpenChange?.(key, open);
  }
  function setDragged(dragged: boolean, key = reports.key): void {
    if (dragged === isDragged) return;
    isDragged = dragged;
    reports.onSwipeGestureActiveChange?.(key, dragged);
  }
  function close(): void {
    springBack();
    setOpen(false);
  }

  function forgetTouch(): void {
    isTouched = false;
    unregister();
    show({ hasActions: false });
  }

  const row = { close };
  const news: SwipeNews = {
    touched() {
      wasDragged = false;
      if (isTouched) return;
      isTouched = true;
      unregister = registerRow(row, close);
      show({ hasActions: true });
    },
    dragStart() {
      wasDragged = true;
      closeOtherRows(row);
      setDragged(true);
    },
    dragEnd: () => setDragged(false),
    opened() {
      closeOtherRows(row);
      setOpen(true);
    },
    closed: () => setOpen(false, !wasDragged),
    fullLeft: () => reports.onFullSwipe('left'),
    fullRight: () => reports.onFullSwipe('right'),
  };

  return {
    news,
    close,
    /** What a browser reports as a tap at the end of a drag is none. */
    closeByTap: () => {
      if (!wasDragged) close();
    },
    follow(latest: RowReports): void {
      reports = latest;
    },
    /** Rows are being selected: the row has gone back by itself. */
    leaveToSelection(): void {
      setOpen(false);
      setDragged(false);
      forgetTouch();
    },
    /** The cell shows another message from now on, or none. The list hears of the one that it showed. */
    reset(formerKey: RowKey): void {
      if (!isTouched) return;
      setOpen(false, false, formerKey);
      setDragged(false, formerKey);
      clearTimeout(closing);
      show({ isOpen: false });
      rest();
      forgetTouch();
    },
  };
}

import type { RowKey } from '../emailListItem';
import type { SwipeNews } from './useSwipeGestures';

/** All rows that the user has touched and that may be open, each with the function that closes it. */
const displacedRows = new Map<object, () => void>();

/** The returned function removes the row again. */
function registerRow(row: object, close: () => void): () => void {
  displacedRows.set(row, close);
  return () => displacedRows.delete(row);
}

/** Only one row of the screen may be open. */
function closeOtherRows(row: object): void {
  for (const [other, close] of displacedRows) if (other !== row) close();
}

/** For when other rows come on screen. */
export function closeAllRows(): void {
  for (const close of displacedRows.values()) close();
}

/** The tap that closes a row also arrives as a press on its content, within this time. */
const PRESS_DELAY_MS = 150;

/** What a row reports to its list. */
export interface SwipeReports {
  onSwipeOpenChange?: (key: RowKey, isOpen: boolean) => void;
  onSwipeGestureActiveChange?: (key: RowKey, isActive: boolean) => void;
}

export interface RowReports extends SwipeReports {
  key: RowKey;
  /** The user has dragged the row all the way to one side. */
  onFullSwipe: (side: 'left' | 'right') => void;
}

/** What React has to draw of a row's state. */
export interface RowLook {
  isOpen: boolean;
  /** The buttons below the row exist. They are created with the first touch. */
  hasActions: boolean;
}

interface RowView {
  show: (look: Partial<RowLook>) => void;
  /** Moves the row back with an animation. */
  springBack: () => void;
  /** Moves the row back without an animation. */
  rest: () => void;
}

/**
 * Keeps whether one row is touched, dragged or open, and closes the others when it opens. It lives as long as the row's
 * view, which may be reused for other messages.
 */
export function createRowOpenState({ show, springBack, rest }: RowView) {
  let reports: RowReports;
  let isTouched = false;
  let isOpen = false;
  let isDragged = false;
  /** Whether the user has dragged the row since the finger went down. */
  let wasDragged = false;
  let unregister = () => {};
  let closing: ReturnType<typeof setTimeout> | undefined;

  /**
   * After a tap the content learns only later that the row is closed. The press that follows the tap must not open the
   * message.
   */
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
    /** Browsers report a tap at the end of a drag, too. That one is ignored. */
    closeByTap: () => {
      if (!wasDragged) close();
    },
    follow(latest: RowReports): void {
      reports = latest;
    },
    /** For when the user begins to select rows. The row moves back by itself. */
    leaveToSelection(): void {
      setOpen(false);
      setDragged(false);
      forgetTouch();
    },
    /**
     * For when the row's view is reused for another message, or removed. The list gets the last reports for the former
     * message.
     */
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

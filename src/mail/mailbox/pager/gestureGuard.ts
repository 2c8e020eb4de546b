const PAGER_TAP_GUARD_MS = 150;
const ROW_RELEASE_DELAY_MS = 80;

/** Tells a tap from the end of a drag: browsers and phones may report a press for both. */
export function createGestureGuard() {
  let isSet = false;
  let release: ReturnType<typeof setTimeout> | undefined;
  return {
    isSet: () => isSet,
    hold: () => {
      clearTimeout(release);
      isSet = true;
    },
    release: () => {
      clearTimeout(release);
      release = setTimeout(() => {
        isSet = false;
      }, PAGER_TAP_GUARD_MS);
    },
    dispose: () => clearTimeout(release),
  };
}

export type GestureGuard = ReturnType<typeof createGestureGuard>;

/**
 * Pages stay where they are while a row is dragged or open, and while rows are being selected. `setScrollEnabled` hears
 * of changes alone.
 */
export function createPagingLock(guard: GestureGuard, setScrollEnabled: (enabled: boolean) => void) {
  let isSelecting = false;
  let isRowDragged = false;
  let openRow: string | undefined;
  let wasEnabled = true;
  let release: ReturnType<typeof setTimeout> | undefined;

  const update = () => {
    const isEnabled = !isSelecting && !isRowDragged && openRow === undefined;
    if (isEnabled !== wasEnabled) setScrollEnabled(isEnabled);
    wasEnabled = isEnabled;
  };
  const setRowDragged = (isDragged: boolean) => {
    isRowDragged = isDragged;
    update();
  };

  return {
    onSwipeGestureActiveChange: (_row: string, isActive: boolean) => {
      clearTimeout(release);
      if (isActive) {
        guard.hold();
        setRowDragged(true);
      } else {
        guard.release();
        release = setTimeout(setRowDragged, ROW_RELEASE_DELAY_MS, false);
      }
    },
    onSwipeOpenChange: (row: string, isOpen: boolean) => {
      if (isOpen) openRow = row;
      else if (openRow === row) openRow = undefined;
      update();
    },
    /** The rows on screen are others now, or are shown in another way. */
    reset: (isSelectingNow: boolean) => {
      isSelecting = isSelectingNow;
      openRow = undefined;
      update();
    },
    dispose: () => clearTimeout(release),
  };
}

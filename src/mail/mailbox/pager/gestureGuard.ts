const PAGER_TAP_GUARD_MS = 150;
const ROW_RELEASE_DELAY_MS = 80;

/** Tells a tap from the end of a drag, for which browsers and phones may also report a press. */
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
 * Locks the pager while the user drags a row, while a row is open and while rows are selected. Calls `setScrollEnabled`
 * only when the lock changes.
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
    /** For when other rows come on screen, or the selection begins or ends. */
    reset: (isSelectingNow: boolean) => {
      isSelecting = isSelectingNow;
      openRow = undefined;
      update();
    },
    dispose: () => clearTimeout(release),
  };
}

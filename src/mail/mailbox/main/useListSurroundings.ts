/*
 * Combines the shared actions, press handlers, swipe gestures and scroll offsets into one memoised
 * object for the rows. Rows report swipes to the paging lock, which turns the pager's scrolling on
 * or off through its ref. The selection state reaches the gestures through a shared value and the
 * lock through `reset`, so `isSelecting` is not a dependency of the returned object.
 */
import { useEffect, useMemo, useState } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { useAppSelector } from '@/store/hooks';
import type { ListActions } from '../actions/listActions';
import type { ListSurroundings } from '../list/EmailRow';
import type { MessageOpening } from '../opening/useMessageOpening';
import { createPagingLock, type GestureGuard } from '../pager/gestureGuard';
import type { FolderPager } from '../pager/useFolderPager';
import { closeAllRows } from '../rows/swipe/rowOpenState';
import { useSwipeGestures } from '../rows/swipe/useSwipeGestures';

interface SurroundingsOptions {
  actions: ListActions;
  opening: MessageOpening;
  guard: GestureGuard;
  pager: FolderPager;
  isSelecting: boolean;
  isSearchMode: boolean;
}

/** What all rows share. The pager is locked while the user drags a row or a row is open. */
export function useListSurroundings(options: SurroundingsOptions): ListSurroundings {
  const { actions, opening, guard, isSelecting, isSearchMode } = options;
  const { press, pressIn } = opening;
  const { ref } = options.pager.pagerProps;
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  // `ref.current` is read at each report, so the lock also reaches a pager that mounts after the
  // lock was made.
  const lock = useMemo(
    () => createPagingLock(guard, (isEnabled) => ref.current?.setScrollEnabled(isEnabled)),
    [guard, ref],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: after each of these changes other rows are on screen
  useEffect(() => closeAllRows, [isSearchMode, committedId]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => lock.reset(isSelecting), [lock, isSelecting, isSearchMode, committedId]);
  useEffect(() => lock.dispose, [lock]);
  useEffect(() => guard.dispose, [guard]);

  const selectionMode = useSharedValue(false);
  const swipeGestures = useSwipeGestures(selectionMode);
  // Written in an effect because a shared value must not change during a render.
  useEffect(() => {
    selectionMode.value = isSelecting;
  }, [isSelecting, selectionMode]);

  // One map for the life of the hook. Changing an entry causes no render.
  const [scrollOffsets] = useState(() => new Map<string, number>());
  return useMemo(
    () => ({
      actions,
      opening: { press, pressIn },
      swipeGestures,
      scrollOffsets,
      onSwipeGestureActiveChange: lock.onSwipeGestureActiveChange,
      onSwipeOpenChange: lock.onSwipeOpenChange,
    }),
    [actions, press, pressIn, swipeGestures, scrollOffsets, lock],
  );
}

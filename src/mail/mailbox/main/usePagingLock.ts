import { type RefObject, useEffect, useMemo } from 'react';
import { createPagingLock, type GestureGuard } from '../pager/gestureGuard';
import type { MailboxPagerHandle } from '../pager/MailboxPager';

interface PagingLockOptions {
  guard: GestureGuard;
  pager: RefObject<MailboxPagerHandle | null>;
  isSelecting: boolean;
  isSearchMode: boolean;
  committedId: string | undefined;
}

/** Keeps the pages still while a row is dragged or open. Answers what rows report to. */
export function usePagingLock({ guard, pager, isSelecting, isSearchMode, committedId }: PagingLockOptions) {
  const lock = useMemo(
    () => createPagingLock(guard, (isEnabled) => pager.current?.setScrollEnabled(isEnabled)),
    [guard, pager],
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each of them other rows are on screen
  useEffect(() => lock.reset(isSelecting), [lock, isSelecting, isSearchMode, committedId]);
  useEffect(() => lock.dispose, [lock]);
  useEffect(() => guard.dispose, [guard]);
  return lock;
}

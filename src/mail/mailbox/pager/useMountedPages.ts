import { startTransition, useEffect, useRef, useState } from 'react';
import { runWhenIdle } from '@/platform/idle';
import { useFolderIds } from '../main/useFolderIds';
import type { FolderPager } from './useFolderPager';
import { pickPageToWarm, touchPages } from './warmPages';

/** The pause between two pages that are drawn in advance, and between two checks whether the pager still moves. */
const PAGER_PREWARM_STEP_MS = 100;

/**
 * The folders whose pages hold a list; all other pages are empty boxes. Pages in use are drawn at once. Further ones
 * follow one by one while the pager rests and the application is idle.
 */
export function useMountedPages(
  { shownId, targetId, isMoving }: FolderPager,
  committedId: string | undefined,
): ReadonlySet<string | undefined> {
  const mailboxIds = useFolderIds();
  const warm = useRef<string[]>([]);
  const [warmIds, setWarmIds] = useState<readonly string[]>([]);

  useEffect(() => {
    const touch = (id: string) => {
      warm.current = touchPages(warm.current, [id], mailboxIds);
      startTransition(() => setWarmIds(warm.current));
    };
    if (shownId) touch(shownId);
    const position = Math.max(0, mailboxIds.indexOf(shownId ?? ''));

    let timer: ReturnType<typeof setTimeout>;
    let cancelTask = () => {};
    function wait() {
      cancelTask = runWhenIdle(() => {
        const next = pickPageToWarm(warm.current, mailboxIds, position);
        if (next === undefined) return;
        if (!isMoving.get()) touch(next);
        timer = setTimeout(wait, PAGER_PREWARM_STEP_MS);
      });
    }
    wait();
    return () => {
      clearTimeout(timer);
      cancelTask();
    };
  }, [mailboxIds, shownId, isMoving]);

  return new Set([committedId, shownId, targetId, ...warmIds]);
}

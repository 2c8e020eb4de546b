import { startTransition, useEffect, useRef, useState } from 'react';
import { runWhenIdle } from '@/platform/idle';
import { getWindow, pickPageToWarm, touchPages } from './warmPages';

const PREWARM_DELAY_MS = 450;
const PREWARM_STEP_MS = 130;
const PREWARM_RETRY_MS = 250;

interface MountedPagesOptions {
  /** Keeps its identity while the folders are the same in the same order. */
  mailboxIds: readonly string[];
  committedId: string | undefined;
  shownId: string | undefined;
  targetId: string | undefined;
  isPagerMoving: () => boolean;
}

/** The folders whose pages hold a list; all others are empty boxes. More join while the application is idle. */
export function useMountedPages(options: MountedPagesOptions): ReadonlySet<string> {
  const { mailboxIds, committedId, shownId, targetId, isPagerMoving } = options;
  const warm = useRef<string[]>([]);
  const [warmIds, setWarmIds] = useState<readonly string[]>([]);

  const centres = [committedId, shownId, targetId].map((id) => mailboxIds.indexOf(id ?? ''));
  const windowIds = getWindow(
    centres.filter((index) => index !== -1),
    mailboxIds.length,
  ).map((index) => mailboxIds[index]!);

  const touch = (used: readonly string[]) => {
    const before = warm.current;
    warm.current = touchPages(before, used, mailboxIds);
    const isSameSet =
      warm.current.length === before.length && warm.current.every((id) => before.includes(id));
    if (!isSameSet) startTransition(() => setWarmIds(warm.current));
  };

  const windowKey = windowIds.join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the window
  useEffect(() => touch(windowIds), [windowKey, mailboxIds]);

  const position = useRef(0);
  position.current = Math.max(0, mailboxIds.indexOf(shownId ?? ''));
  // biome-ignore lint/correctness/useExhaustiveDependencies: starts afresh with other folders only
  useEffect(() => {
    if (mailboxIds.length < 2) return;
    let cancelTask = () => {};
    let timer = setTimeout(wait, PREWARM_DELAY_MS);
    function wait() {
      cancelTask = runWhenIdle(warmNext);
    }
    function warmNext() {
      if (isPagerMoving()) {
        timer = setTimeout(wait, PREWARM_RETRY_MS);
        return;
      }
      const next = pickPageToWarm(warm.current, mailboxIds, position.current);
      if (next === undefined) return;
      touch([next]);
      timer = setTimeout(wait, PREWARM_STEP_MS);
    }
    return () => {
      clearTimeout(timer);
      cancelTask();
    };
  }, [mailboxIds]);

  return new Set([...windowIds, ...warmIds]);
}

import { startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { useStableCallback } from '@/ui/hooks';
import {
  type PagerCommand,
  type PagerEvent,
  type PagerScrollState,
  type PagerState,
  restAt,
  stepPager,
} from './folderPager';
import type { GestureGuard } from './gestureGuard';
import type { MailboxPagerHandle } from './MailboxPager';

interface FolderPagerOptions {
  folders: readonly MailboxRecord[];
  /** The folder whose list the store holds. */
  committedId: string | undefined;
  onCommit: (mailboxId: string) => void;
  onMovingChange: (isMoving: boolean) => void;
  guard: GestureGuard;
}

type Drawn = Pick<PagerState, 'shownId' | 'visibleId' | 'targetId'>;

const isDrawnAlike = (a: Drawn, b: Drawn) =>
  a.shownId === b.shownId && a.visibleId === b.visibleId && a.targetId === b.targetId;

/** Runs the pager's machine: hands it what happens and does what it says. */
export function useFolderPager({
  folders,
  committedId,
  onCommit,
  onMovingChange,
  guard,
}: FolderPagerOptions) {
  const pager = useRef<MailboxPagerHandle>(null);
  const state = useRef(restAt(committedId));
  const [drawn, draw] = useState<Drawn>(state.current);
  const timers = useRef<Record<'commit' | 'tabFallback', ReturnType<typeof setTimeout> | undefined>>({
    commit: undefined,
    tabFallback: undefined,
  });

  const getIndex = (id: string | undefined) => folders.findIndex((folder) => folder.id === id);

  const startTimer = (name: 'commit' | 'tabFallback', delayMs: number, event: PagerEvent) => {
    clearTimeout(timers.current[name]);
    timers.current[name] = setTimeout(send, delayMs, event);
  };

  const run = (command: PagerCommand) => {
    switch (command.type) {
      case 'moveTo': {
        const index = getIndex(command.id);
        if (index === -1) return;
        if (command.isAnimated) pager.current?.setPage(index);
        else pager.current?.setPageWithoutAnimation(index);
        return;
      }
      case 'startTabFallback':
        return startTimer('tabFallback', command.delayMs, { type: 'tabFallbackDue' });
      case 'cancelTabFallback':
        return clearTimeout(timers.current.tabFallback);
      case 'startCommit':
        return startTimer('commit', command.delayMs, { type: 'commitDue', id: command.id });
      case 'cancelCommit':
        return clearTimeout(timers.current.commit);
      case 'commit':
        if (command.id !== committedId && getIndex(command.id) !== -1) onCommit(command.id);
        return;
    }
  };

  const send = useStableCallback((event: PagerEvent) => {
    const before = state.current;
    const [next, ...commands] = stepPager(before, event);
    state.current = next;
    if (!isDrawnAlike(before, next)) {
      // Pages that move come first; a folder chosen elsewhere must be there with its list.
      if (event.type === 'committed') draw(next);
      else startTransition(() => draw(next));
    }
    if (before.isMoving !== next.isMoving) onMovingChange(next.isMoving);
    for (const command of commands) run(command);
  });

  useLayoutEffect(() => send({ type: 'committed', id: committedId }), [committedId, send]);

  // Folders come, go and trade places: the page at rest stays in view, wherever it stands now.
  useLayoutEffect(() => {
    const { shownId, isMoving } = state.current;
    const index = folders.findIndex(({ id }) => id === shownId);
    if (index === -1) send({ type: 'committed', id: committedId });
    else if (!isMoving) pager.current?.setPageWithoutAnimation(index);
  }, [folders, committedId, send]);

  useEffect(() => {
    const { current } = timers;
    return () => {
      clearTimeout(current.commit);
      clearTimeout(current.tabFallback);
    };
  }, []);

  const sendPage = (type: 'pageSelected' | 'visiblePageChanged', position: number) => {
    const folder = folders[position];
    if (folder) send({ type, id: folder.id });
  };

  return {
    ...drawn,
    onTabPress: (id: string) => send({ type: 'tabPressed', id }),
    pagerProps: {
      ref: pager,
      onPageSelected: (position: number) => sendPage('pageSelected', position),
      onVisiblePageChanged: (position: number) => sendPage('visiblePageChanged', position),
      onPageScrollStateChanged: (scrollState: PagerScrollState) => {
        if (scrollState === 'idle') guard.release();
        else guard.hold();
        send({ type: 'scrollStateChanged', scrollState });
      },
    },
  };
}

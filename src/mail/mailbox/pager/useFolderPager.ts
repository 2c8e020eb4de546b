/*
 * Runs the folder pager's state machine inside React. Reports from the pager, pressed tabs, due
 * timers and changes of the committed folder all become events for send, which steps the state,
 * redraws if needed and then runs the resulting commands. Those commands move the pager, start or
 * stop the two timers, or select a folder in the store, and that selection comes back as another
 * event. Folders are known by id here and by index in the pager, so each crossing between the two
 * looks them up in the current folder list.
 */
import { startTransition, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageActions } from '@/mail/lists/messageSlice';
import { createSignal } from '@/platform/signal';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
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

/**
 * The part of the state that the screen depends on. Changes to the other fields cause no redraw.
 */
type Drawn = Pick<PagerState, 'shownId' | 'visibleId' | 'targetId'>;

const isDrawnAlike = (a: Drawn, b: Drawn) =>
  a.shownId === b.shownId && a.visibleId === b.visibleId && a.targetId === b.targetId;

/**
 * Connects the rules of `folderPager.ts` to the pager and the store. No other code commits a folder because of a page.
 */
export function useFolderPager(guard: GestureGuard) {
  const dispatch = useAppDispatch();
  const folders = useAppSelector((state) => state.mailbox.data);
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const [isMoving] = useState(() => createSignal(false));
  const pager = useRef<MailboxPagerHandle>(null);
  // Kept in a ref, because several events may arrive before React draws again, and each must step
  // from the newest state.
  const state = useRef(restAt(committedId));
  const [drawn, draw] = useState<Drawn>(state.current);
  const timers = useRef<Record<'commit' | 'tabFallback', ReturnType<typeof setTimeout> | undefined>>({
    commit: undefined,
    tabFallback: undefined,
  });

  // Gives -1 for a folder that isn't in the list, which the callers have to handle.
  const getIndex = (id: string | undefined) => folders.findIndex((folder) => folder.id === id);

  const startTimer = (name: 'commit' | 'tabFallback', delayMs: number, event: PagerEvent) => {
    // Keeps at most one timer of each name, as the commands expect.
    clearTimeout(timers.current[name]);
    timers.current[name] = setTimeout(send, delayMs, event);
  };

  // Does nothing if the folder has left the list while the timer ran, since index -1 finds no
  // folder, or if it is committed already.
  const commit = (id: string) => {
    const folder = folders[getIndex(id)];
    if (!folder || id === committedId) return;
    dispatch(messageActions.setFilter('all'));
    dispatch(mailboxActions.setSelected(folder));
  };

  const run = (command: PagerCommand) => {
    switch (command.type) {
      case 'moveTo': {
        const index = getIndex(command.id);
        if (index === -1) return;
        // The animated move reports the settling state and the selected page back through the
        // handlers below, and the commit follows from those events.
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
        return commit(command.id);
    }
  };

  const send = useStableCallback((event: PagerEvent) => {
    const before = state.current;
    const [next, ...commands] = stepPager(before, event);
    // Must come before the commands run: a commit changes the store, and the event that results
    // from it has to find the new state.
    state.current = next;
    if (!isDrawnAlike(before, next)) {
      // The pages move before the screen is drawn again. A folder selected elsewhere must appear together with its
      // list.
      if (event.type === 'committed') draw(next);
      else startTransition(() => draw(next));
    }
    isMoving.set(next.isMoving);
    for (const command of commands) run(command);
  });

  // After the pager's own commit the id equals the shown one, so this only clears the target. With
  // another id the pager jumps there and pending timers are cancelled.
  useLayoutEffect(() => send({ type: 'committed', id: committedId }), [committedId, send]);

  // When folders are added, removed or reordered, the page at rest stays in view at its new index.
  useLayoutEffect(() => {
    const { shownId, isMoving } = state.current;
    const index = folders.findIndex(({ id }) => id === shownId);
    // If the shown folder is gone, the pager goes to the committed one. If it only moved, say from
    // index 1 to 3, the pager jumps to 3 and nothing is committed.
    if (index === -1) send({ type: 'committed', id: committedId });
    else if (!isMoving) pager.current?.setPageWithoutAnimation(index);
  }, [folders, committedId, send]);

  // A commit still waiting when the component goes away is dropped.
  useEffect(() => {
    const { current } = timers;
    return () => {
      clearTimeout(current.commit);
      clearTimeout(current.tabFallback);
    };
  }, []);

  // Turns the position into an id at once, because the order may change before the commit.
  // Positions without a folder are ignored.
  const sendPage = (type: 'pageSelected' | 'visiblePageChanged', position: number) => {
    const folder = folders[position];
    if (folder) send({ type, id: folder.id });
  };

  const onTabPress = useStableCallback((id: string) => send({ type: 'tabPressed', id }));
  const onPageSelected = useStableCallback((position: number) => sendPage('pageSelected', position));
  const onVisiblePageChanged = useStableCallback((position: number) =>
    sendPage('visiblePageChanged', position),
  );
  const onPageScrollStateChanged = useStableCallback((scrollState: PagerScrollState) => {
    // Presses are guarded from the first movement until a moment after the pages rest.
    if (scrollState === 'idle') guard.release();
    else guard.hold();
    send({ type: 'scrollStateChanged', scrollState });
  });
  // Movement is passed on as a signal, not as a drawn value, so its start and end alone don't
  // change this object.
  return useMemo(
    () => ({
      ...drawn,
      isMoving,
      onTabPress,
      pagerProps: { ref: pager, onPageSelected, onVisiblePageChanged, onPageScrollStateChanged },
    }),
    [drawn, isMoving, onTabPress, onPageSelected, onVisiblePageChanged, onPageScrollStateChanged],
  );
}

export type FolderPager = ReturnType<typeof useFolderPager>;

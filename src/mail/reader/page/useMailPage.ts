/*
 * Runs a mail page as a state machine inside a React hook. Reports from the page, timers and
 * changes of focus become events for `stepPage`, and the commands that it returns start timers,
 * send pictures, swap the page on screen or call the owner back. The machine's state lives in a
 * ref, with a copy in React state for drawing. Copy, place and growth messages go past the
 * machine. The newest page and the one on screen can differ until a `show` command makes them the
 * same.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { WebPageHandle } from '@/platform/webPage';
import { useStableCallback } from '@/ui/hooks';
import { readBridgeMessage } from './bridgeMessage';
import { getPlaceMark } from './imagePlace';
import {
  beginPage,
  looksSame,
  type PageCommand,
  type PageEvent,
  type PageState,
  stepPage,
} from './pageMachine';
import type { ImageMessage } from './types';

interface MailPageOptions {
  html: string;
  minHeight: number;
  knownHeight?: number | null;
  images?: ReadonlyMap<string, string>;
  onReady?: (height: number) => void;
  onCopyTemplate?: (target: string) => void;
  onPlace: (top: number) => void;
  onGrown: (top: number, distance: number) => void;
}

type Timer = 'pause' | 'silence';

/** A page in its own view. Neither ever changes, so that nothing is loaded twice. */
interface LoadedPage {
  key: number;
  html: string;
}

/**
 * Shared by all uses of the hook, so that no two loaded pages get the same key.
 */
let pageCount = 0;

/** Connects a mail page with its machine: passes events on, and carries out the commands. */
export function useMailPage(options: MailPageOptions) {
  const { html, minHeight, knownHeight, images, onReady, onCopyTemplate } = options;
  const [page, setPage] = useState<PageState>(() => beginPage(minHeight, knownHeight));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same page may need a new view
  const newest = useMemo<LoadedPage>(() => ({ key: ++pageCount, html }), [html, page.mount]);
  /** The page on screen. It stays until the newest one has drawn something. */
  const [painted, setPainted] = useState(newest);
  // The state from which the next event starts. `page` can't serve for this: it changes only with
  // a render, and keeps an older state while the new one looks the same.
  const state = useRef(page);
  const timers = useRef<Partial<Record<Timer, ReturnType<typeof setTimeout>>>>({});

  const frame = useRef<WebPageHandle>(null);
  const sendPictures = useCallback((fetched: MailPageOptions['images'] = new Map()) => {
    for (const [id, source] of fetched) {
      const message: ImageMessage = { place: getPlaceMark(id), source };
      frame.current?.post(JSON.stringify(message));
    }
  }, []);

  // A new timer replaces the pending one of the same name. The event is made only when the time is
  // over, so `now` in `pauseOver` is that moment and not the start.
  const startTimer = (name: Timer, delayMs: number, makeEvent: () => PageEvent) => {
    clearTimeout(timers.current[name]);
    timers.current[name] = setTimeout(() => send(makeEvent()), delayMs);
  };

  const run = (command: PageCommand) => {
    switch (command.type) {
      case 'startPause':
        return startTimer('pause', command.delayMs, () => ({ type: 'pauseOver', now: Date.now() }));
      case 'startSilence':
        return startTimer('silence', command.delayMs, () => ({ type: 'silenceOver' }));
      case 'cancelSilence':
        return clearTimeout(timers.current.silence);
      case 'sendPictures':
        return sendPictures(images);
      case 'show':
        return setPainted(newest);
      case 'announceReady':
        return onReady?.(command.height);
    }
  };

  const send = useStableCallback((event: PageEvent) => {
    const [next, ...commands] = stepPage(state.current, event);
    // Stored before the commands run, so that an event sent by one of them starts from the new
    // state.
    state.current = next;
    setPage((drawn) => (looksSame(drawn, next) ? drawn : next));
    for (const command of commands) run(command);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: for each of them
  useEffect(() => send({ type: 'loading' }), [newest, send]);

  // Each change of `images` posts the whole map again, including pictures sent before. Until
  // `hasReported` is set, they wait for the machine's `sendPictures` command.
  useEffect(() => {
    if (state.current.hasReported) sendPictures(images);
  }, [images, sendPictures]);

  useEffect(() => {
    // The object in this ref is never replaced, so the cleanup also sees timers that were started
    // later.
    const { current } = timers;
    return () => {
      clearTimeout(current.pause);
      clearTimeout(current.silence);
    };
  }, []);

  const hasBeenLeft = useRef(false);
  useFocusEffect(
    useCallback(() => {
      // The first focus is no return, so it sends nothing.
      if (hasBeenLeft.current) send({ type: 'returned' });
      return () => {
        hasBeenLeft.current = true;
        clearTimeout(timers.current.silence);
      };
    }, [send]),
  );

  /** The thread can scroll along only after the view was drawn with its new height. */
  const [growth, setGrowth] = useState<{ top: number; distance: number }>();
  const tellGrowth = useStableCallback(options.onGrown);
  useLayoutEffect(() => {
    if (growth) tellGrowth(growth.top, growth.distance);
  }, [growth, tellGrowth]);

  // Text that yields no message matches none of the types and ends at the check for `height`.
  const handleMessage = useStableCallback((text: string) => {
    const message = readBridgeMessage(text);
    if (message?.type === 'copy') onCopyTemplate?.(message.target);
    if (message?.type === 'place') options.onPlace(message.top);
    if (message?.type === 'grown') setGrowth(message);
    if (message?.type === 'started') send({ type: 'started' });
    if (message?.type !== 'height') return;
    const { height, ready, painted } = message;
    send({ type: 'reported', height, ready, painted, now: Date.now() });
  });

  return {
    page,
    newest,
    painted: page.isPainted ? painted : newest,
    frame,
    handleMessage,
    handleLoad: useCallback(() => send({ type: 'loaded' }), [send]),
    handleLost: useCallback(() => send({ type: 'died' }), [send]),
    retry: useCallback(() => send({ type: 'retried' }), [send]),
  };
}

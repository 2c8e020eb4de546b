import { createRef, useEffect, useMemo, useRef, useState } from 'react';
import {
  Dimensions,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView,
  type View,
} from 'react-native';
import { getMessageKey } from '@/mail/lists/messageList';
import type { MessageRow } from '@/mail/records';
import { KEEPS_PLACE_BELOW } from '@/platform/scrollPlace';
import type { ThreadPlaces } from './useThreadPlaces';

type Section = 'previous' | 'next';

interface Place {
  y: number;
  height: number;
}

/** The duration of a row's unfolding. Scrolling waits for it, unless the row reports its new height before. */
const UNFOLDING_MS = 180;
/** The gap above a message that was scrolled to. */
const MARGIN = 8;

const getKey = ({ mailbox, id }: Pick<MessageRow, 'mailbox' | 'id'>) => getMessageKey(mailbox, id);

/**
 * Scrolls to messages of the thread: one that the user unfolds moves to the middle, one that he looks for to the top.
 */
export function useThreadScroll() {
  const scrollView = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  /** Each new number makes `ThreadsList` show its hidden rows. */
  const [expandRequest, setExpandRequest] = useState(0);

  const [control] = useState(() => {
    /** Measured only before scrolling: most threads consist of one message. */
    const sections = { previous: createRef<View>(), open: createRef<View>(), next: createRef<View>() };
    const rows = new Map<string, Place & { section: Section }>();
    let viewport = 0;
    let offset = 0;
    let wanted: { key: string; place: 'middle' | 'top' } | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let frame: number | undefined;

    const scrollTo = (y: number) => scrollView.current?.scrollTo({ y: Math.max(0, y), animated: true });
    const cancel = () => {
      clearTimeout(timer);
      if (frame !== undefined) cancelAnimationFrame(frame);
      wanted = undefined;
    };
    const measure = (view: View | null, use: (top: number, height: number) => void) => {
      if (content.current) view?.measureLayout(content.current, (_left, y, _width, height) => use(y, height));
    };
    const bring = () => {
      const row = wanted && rows.get(wanted.key);
      if (!wanted || !row) return;
      const isToTop = wanted.place === 'top';
      measure(sections[row.section].current, (sectionTop) => {
        const top = sectionTop + row.y;
        const middle = top + row.height / 2 - viewport / 2;
        // Of a message that is higher than the screen, the beginning is shown.
        scrollTo(isToTop ? top - MARGIN : Math.min(middle, top - MARGIN));
      });
      cancel();
    };

    const measureRow = (section: Section) => (row: MessageRow, place: Place) => {
      const key = getKey(row);
      rows.set(key, { ...place, section });
      if (wanted?.key !== key) return;
      clearTimeout(timer);
      if (frame !== undefined) cancelAnimationFrame(frame);
      frame = requestAnimationFrame(bring);
    };

    const places: ThreadPlaces = {
      showPlace: (view, top) => measure(view, (y) => scrollTo(y + top - MARGIN)),
      keepPlace: (view, top, distance) =>
        measure(view, (y, height) => {
          const isAbove = y + height <= offset;
          if (y + top >= offset || (isAbove && KEEPS_PLACE_BELOW)) return;
          offset += distance;
          scrollView.current?.scrollTo({ y: offset, animated: false });
        }),
    };

    return {
      cancel,
      places,
      sections,
      measureViewport: ({ nativeEvent }: LayoutChangeEvent) => {
        viewport = nativeEvent.layout.height;
      },
      measurePreviousRow: measureRow('previous'),
      measureNextRow: measureRow('next'),
      showUnfolded(row: MessageRow) {
        cancel();
        wanted = { key: getKey(row), place: 'middle' };
        timer = setTimeout(bring, UNFOLDING_MS);
      },
      forget(row: MessageRow) {
        if (wanted?.key === getKey(row)) cancel();
      },
      followScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
        offset = nativeEvent.contentOffset.y;
      },
      /**
       * Scrolls along when something appears above the open message, so that its text stays in place. Does nothing
       * while the message is below the screen.
       */
      keepOpenMessage(distance: number, topInWindow: number) {
        if (topInWindow > Dimensions.get('window').height) return;
        offset = Math.max(0, offset + distance);
        scrollView.current?.scrollTo({ y: offset, animated: false });
      },
      showOpenMessage: () => measure(sections.open.current, (top) => scrollTo(top - MARGIN)),
      showMessage(message: Pick<MessageRow, 'mailbox' | 'id'>) {
        cancel();
        wanted = { key: getKey(message), place: 'top' };
        if (rows.has(wanted.key)) bring();
        else setExpandRequest((count) => count + 1);
      },
    };
  });
  useEffect(() => control.cancel, [control]);

  return useMemo(() => ({ ...control, scrollView, content, expandRequest }), [control, expandRequest]);
}

export type ThreadScroll = ReturnType<typeof useThreadScroll>;

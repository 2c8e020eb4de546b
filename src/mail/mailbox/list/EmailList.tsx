import { type ReactNode, type RefObject, useLayoutEffect, useMemo, useRef, useState } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  StyleSheet,
} from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { createSignal } from '@/platform/signal';
import { useStableCallback } from '@/ui/hooks';
import { PullToRefresh } from '@/ui/pages';
import type { LiveList } from '../main/useCommittedList';
import type { EmailListItem, RowKey } from '../rows/emailListItem';
import { useToolbarInset } from '../toolbar/useToolbarInset';
import { DrawnRows } from './DrawnRows';
import { useSurroundings } from './EmailRow';

interface EmailListProps {
  /** The key under which the list's scroll position is kept. Absent for a list that always begins at its top. */
  placeName: string | undefined;
  folderType: FolderType;
  emails: readonly EmailListItem[];
  /** The list is the one in use, and not a neighbour that is kept ready. */
  isActive: boolean;
  /** Loads further pages and refreshes the list. Only for the list in use, once its folder is committed. */
  live: LiveList | null;
  selection: ReadonlySet<RowKey>;
  isNextPageDue?: boolean;
  /** What stands below the rows. */
  children?: ReactNode;
}

/** A scroll event after a pause of this length begins a new scroll. A fling continues without such a pause. */
const SCROLL_PAUSE_MS = 200;

/** Makes the phone keep the visible rows in place when `ScrollAlong`, the first view of the list, moves. */
const SCROLLS_ALONG = { minIndexForVisible: 0 };

/** The scrolling list of one folder's messages. */
export function EmailList(props: EmailListProps) {
  const { placeName, folderType, emails, isActive, live, selection, isNextPageDue, children } = props;
  const contentBottomInset = useToolbarInset();
  const { scrollOffsets } = useSurroundings();
  const list = useRef<ScrollView>(null);
  const [window] = useState(() => {
    const formerOffset = placeName && scrollOffsets.get(placeName);
    return createSignal({ offset: formerOffset || 0, height: 0 });
  });
  useFormerPlace(list, window.get().offset, emails.length > 0);

  const scrollStart = useScrollStart(live?.onScrollStart);
  const onScroll = useStableCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    scrollStart.onScroll();
    const offset = Math.max(0, nativeEvent.contentOffset.y);
    if (placeName) scrollOffsets.set(placeName, offset);
    window.set({ ...window.get(), offset });
  });
  const onLayout = useStableCallback(({ nativeEvent }: LayoutChangeEvent) =>
    window.set({ ...window.get(), height: nativeEvent.layout.height }),
  );
  const isRefreshing = live?.isRefreshing ?? false;
  const onRefresh = live?.onRefresh;
  const refreshControl = useMemo(
    () => <PullToRefresh refreshing={isRefreshing} onRefresh={onRefresh} />,
    [isRefreshing, onRefresh],
  );
  return (
    <ScrollView
      ref={list}
      onLayout={onLayout}
      onScroll={onScroll}
      onTouchStart={scrollStart.onTouchStart}
      onTouchMove={scrollStart.onTouchMove}
      scrollEventThrottle={16}
      maintainVisibleContentPosition={SCROLLS_ALONG}
      refreshControl={refreshControl}
      contentContainerStyle={[styles.content, { paddingBottom: contentBottomInset }]}
    >
      <DrawnRows
        list={list}
        window={window}
        items={emails}
        folderType={folderType}
        selection={selection}
        isActive={isActive}
        onLoadMore={isNextPageDue ? live?.onLoadMore : undefined}
      />
      {children}
    </ScrollView>
  );
}

/** Restores the scroll position of a page that was removed and is drawn again. */
function useFormerPlace(list: RefObject<ScrollView | null>, offset: number, hasRows: boolean): void {
  const former = useRef(offset);
  useLayoutEffect(() => {
    const y = former.current;
    if (!hasRows || y === 0) return;
    former.current = 0;
    const scroll = () => list.current?.scrollTo({ y, animated: false });
    scroll();
    // The phone lays out the rows before the next frame, and can't scroll earlier.
    const frame = requestAnimationFrame(scroll);
    return () => cancelAnimationFrame(frame);
  }, [list, hasRows]);
}

/**
 * Calls `onScrollStart` once for each scroll that the user begins: with wheel or keyboard after a pause, with a finger
 * at each drag, even where the list is at its end and can't move.
 */
function useScrollStart(onScrollStart: (() => void) | undefined) {
  const report = useStableCallback(() => onScrollStart?.());
  const [events] = useState(() => {
    let lastAt = 0;
    let isTouchNew = false;
    return {
      onScroll: () => {
        const now = Date.now();
        if (now - lastAt > SCROLL_PAUSE_MS) report();
        lastAt = now;
      },
      onTouchStart: () => {
        isTouchNew = true;
      },
      onTouchMove: () => {
        if (isTouchNew) report();
        isTouchNew = false;
      },
    };
  });
  return events;
}

const styles = StyleSheet.create({ content: { flexGrow: 1 } });

import { FlashList, type FlashListRef, type ListRenderItemInfo } from '@shopify/flash-list';
import {
  type RefObject,
  startTransition,
  useCallback,
  useEffect,
  useInsertionEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import {
  ActivityIndicator,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
} from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { runWhenIdle } from '@/platform/idle';
import { useStableCallback } from '@/ui/hooks';
import { PullToRefresh } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import type { LiveList } from '../main/useCommittedList';
import { type EmailListItem, getRowKey, type RowKey } from '../rows/emailListItem';
import { useToolbarInset } from '../toolbar/useToolbarInset';
import { EmailRow, useSurroundings } from './EmailRow';
import { ListCell } from './ListCell';

interface EmailListProps {
  mailboxId: string;
  folderType: FolderType;
  emails: readonly EmailListItem[];
  /** The list is in use, not kept ready beside the one that is. */
  isActive: boolean;
  /** What reads the list on and anew, where it is in use and its folder committed. */
  live: LiveList | null;
  selection: ReadonlySet<RowKey>;
}

/**
 * How far beyond the visible rows further ones are drawn: a fling goes on while they are. With less, a slow phone shows
 * empty pages; with more, it draws rows that the finger has already passed.
 */
const DRAW_DISTANCE = 1600;
/** In visible heights: how near the end of the list the next page is asked for. */
const LOAD_MORE_THRESHOLD = 0.8;
/** After so long without an event a new scroll begins; a fling goes on without one. */
const SCROLL_PAUSE_MS = 200;

const getKey = ({ id }: EmailListItem) => id;

/** Rows of one kind take each other's place while the list scrolls. */
function getItemType({ threadSize = 0, attachments }: EmailListItem): string {
  if (threadSize > 1) return 'thread';
  return attachments.length > 0 ? 'with-attachments' : 'default';
}

const FOLLOW_AT_TOP = { autoscrollToTopThreshold: 0 };
/** The list measures the first rows in batches; the usual two at a time would be five rounds for one screen. */
const FIRST_DRAW = { initialDrawBatchSize: 8 };

/** The rows of one folder, as many as the screen needs. */
export function EmailList(props: EmailListProps) {
  const { mailboxId, folderType, emails, live, selection } = props;
  const isLoadingMore = live?.isLoadingMore ?? false;
  const onLoadMore = live?.onLoadMore;
  const { colors } = useTheme();
  const contentBottomInset = useToolbarInset();
  const { scrollOffsets } = useSurroundings();
  const list = useRef<FlashListRef<EmailListItem>>(null);
  useNextPageCheck(list, emails.length, isLoadingMore, onLoadMore);

  // New mail above the rows in view leaves them where they are, except at the very top, where the user awaits it.
  useInsertionEffect(() => {
    if (emails.length > 0 && list.current?.getAbsoluteLastScrollOffset() === 0) {
      list.current.prepareForLayoutAnimationRender();
    }
  }, [emails]);

  const renderItem = useCallback(
    ({ item, extraData }: ListRenderItemInfo<EmailListItem>) => (
      <EmailRow
        item={item}
        folderType={folderType}
        isSelected={(extraData as ReadonlySet<RowKey>).has(getRowKey(item))}
      />
    ),
    [folderType],
  );

  const scrollStart = useScrollStart(live?.onScrollStart);
  const onScroll = useStableCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    scrollStart.onScroll();
    scrollOffsets.set(mailboxId, Math.max(0, nativeEvent.contentOffset.y));
  });
  const restoreOffset = useStableCallback(() => {
    const offset = scrollOffsets.get(mailboxId) ?? 0;
    if (offset > 0) list.current?.scrollToOffset({ offset, animated: false });
  });
  // It may be too early for another page: then `useNextPageCheck` looks again when it no longer is.
  const onEndReached = useStableCallback(() => onLoadMore?.());
  const isRefreshing = live?.isRefreshing ?? false;
  const onRefresh = live?.onRefresh;
  const refreshControl = useMemo(
    () => <PullToRefresh refreshing={isRefreshing} onRefresh={onRefresh} />,
    [isRefreshing, onRefresh],
  );
  const contentStyle = useMemo(() => ({ paddingBottom: contentBottomInset }), [contentBottomInset]);

  const footer = useMemo(
    () =>
      isLoadingMore ? (
        <ActivityIndicator accessibilityLabel="Loading more" color={colors.textLink} style={styles.footer} />
      ) : null,
    [isLoadingMore, colors],
  );
  // Whenever it is drawn, the list measures all its rows: everything that it is given stays the same as long as it can.
  return (
    <FlashList
      ref={list}
      data={emails}
      renderItem={renderItem}
      keyExtractor={getKey}
      getItemType={getItemType}
      extraData={selection}
      CellRendererComponent={ListCell}
      drawDistance={useIsRested(props.isActive) ? DRAW_DISTANCE : 0}
      maintainVisibleContentPosition={FOLLOW_AT_TOP}
      removeClippedSubviews={false}
      overrideProps={FIRST_DRAW}
      onLoad={restoreOffset}
      onScroll={onScroll}
      onTouchStart={scrollStart.onTouchStart}
      onTouchMove={scrollStart.onTouchMove}
      scrollEventThrottle={16}
      onEndReached={onEndReached}
      onEndReachedThreshold={LOAD_MORE_THRESHOLD}
      refreshControl={refreshControl}
      ListFooterComponent={footer}
      contentContainerStyle={contentStyle}
    />
  );
}

/**
 * Hears once of each scroll that the user begins: by wheel or keyboard after a pause, by finger also where the list is at
 * its end and cannot follow.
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

/** What can be seen is drawn first, and the rows beyond it when the application has time. */
function useIsRested(isActive: boolean): boolean {
  const [isRested, setIsRested] = useState(false);
  useEffect(() => {
    if (!isActive) return setIsRested(false);
    return runWhenIdle(() => startTransition(() => setIsRested(true)));
  }, [isActive]);
  return isRested && isActive;
}

/** A first page shorter than the screen, or one that came while the user was at its end, leads to the next by itself. */
function useNextPageCheck(
  list: RefObject<FlashListRef<EmailListItem> | null>,
  count: number,
  isLoadingMore: boolean,
  onLoadMore: (() => void) | undefined,
): void {
  useEffect(() => {
    if (isLoadingMore || !onLoadMore || count === 0) return;
    const frame = requestAnimationFrame(() => {
      const view = list.current;
      const height = view?.getWindowSize().height ?? 0;
      if (!view || height <= 0) return;
      const end = view.getChildContainerDimensions().height + view.getFirstItemOffset();
      const reached = Math.ceil(view.getAbsoluteLastScrollOffset() + height);
      if (reached >= end - LOAD_MORE_THRESHOLD * height) onLoadMore();
    });
    return () => cancelAnimationFrame(frame);
  }, [list, count, isLoadingMore, onLoadMore]);
}

const styles = StyleSheet.create({ footer: { padding: 16 } });

import { memo, useEffect, useMemo, useRef } from 'react';
import type { AliasRecord } from '@/addresses/types';
import type { FolderType } from '@/mail/folders/types';
import type { Signal } from '@/platform/signal';
import type { EmailListItem } from '../rows/emailListItem';
import type { RowKey } from '../types';
import type { RowSurroundings } from './EmailRow';
import { buildEmailItems, NO_ITEMS } from './emailItems';
import { MainMailContent } from './MainMailContent';
import { choosePageContent } from './pageContent';
import { useFirstPage } from './useFirstPage';

/** The list that the store holds, of the committed folder. */
export interface LiveList {
  items: readonly EmailListItem[];
  /** The folder that the items are of: for a moment after a commit that is the former one. */
  mailboxId: string | null;
  isStale: boolean;
  isLoadingMore: boolean;
  isRefreshing: boolean;
  /** Absent while the next page must wait. */
  onLoadMore: (() => void) | undefined;
  onScrollStart: () => void;
  onRefresh: () => void;
}

interface MailboxPageProps {
  mailboxId: string;
  folderType: FolderType;
  isActive: boolean;
  /** On the committed folder's page alone. */
  live: LiveList | null;
  /** Under which the folder's first page is cached; null while filter words are set, since it holds all mail. */
  previewQuery: string | null;
  isPagerMoving: Signal<boolean>;
  hasAppliedFilter: boolean;
  listParamsKey: string;
  selection: ReadonlySet<RowKey>;
  aliases: readonly AliasRecord[];
  userAddress: string | undefined;
  surroundings: RowSurroundings;
  scrollOffsetStore: Map<string, number>;
  contentBottomInset: number;
  onResetFilters: () => void;
}

/** The same list object as before when it holds the same items, so that the list below has nothing to compare. */
function useSameList(items: readonly EmailListItem[]): readonly EmailListItem[] {
  const before = useRef(items);
  const isSame =
    items.length === before.current.length && items.every((item, index) => item === before.current[index]);
  const list = isSame ? before.current : items;
  useEffect(() => {
    before.current = list;
  }, [list]);
  return list;
}

/** One page of the pager: the list of its folder. */
export const MailboxPage = memo(function MailboxPage(props: MailboxPageProps) {
  const { mailboxId, isActive, live, previewQuery, listParamsKey, aliases, userAddress } = props;
  const firstPage = useFirstPage(mailboxId, previewQuery ?? '', props.isPagerMoving);
  const preview = previewQuery === null ? null : firstPage;
  const previewItems = useMemo(
    () => buildEmailItems({ messages: preview?.messages, aliases, userAddress }),
    [preview?.messages, aliases, userAddress],
  );

  const held = useRef({ key: listParamsKey, items: NO_ITEMS });
  const { source, shown, isInitialLoading } = choosePageContent({
    liveItems: live?.mailboxId === mailboxId ? live.items : null,
    isStale: live?.isStale ?? false,
    preview: preview && { snapshot: preview, items: previewItems },
    hasAppliedFilter: props.hasAppliedFilter,
    heldItems: held.current.key === listParamsKey ? held.current.items : NO_ITEMS,
  });
  useEffect(() => {
    if (source.length > 0) held.current = { key: listParamsKey, items: source };
  }, [source, listParamsKey]);

  const inUse = isActive ? live : null;
  return (
    <MainMailContent
      emails={useSameList(shown)}
      isActive={isActive}
      folderType={props.folderType}
      isInitialLoading={isInitialLoading}
      isLoadingMore={inUse?.isLoadingMore ?? false}
      isRefreshing={inUse?.isRefreshing ?? false}
      onLoadMore={inUse?.onLoadMore}
      onScrollStart={inUse?.onScrollStart}
      onRefresh={inUse?.onRefresh}
      onResetFilters={props.onResetFilters}
      hasAppliedFilter={props.hasAppliedFilter}
      selection={props.selection}
      surroundings={props.surroundings}
      scrollOffsetStore={props.scrollOffsetStore}
      restoreOffsetKey={mailboxId}
      contentBottomInset={props.contentBottomInset}
    />
  );
});

import { memo, useEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { hasMessageFilters } from '@/mail/lists/messageList';
import { selectAllMailQuery, selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import type { Signal } from '@/platform/signal';
import { useAppSelector } from '@/store/hooks';
import { useMailDay } from '@/ui/dates/useMailDay';
import type { LiveList } from '../main/useCommittedList';
import { useUserIdentity } from '../main/useUserIdentity';
import type { EmailListItem, RowKey } from '../rows/emailListItem';
import { EmailList } from './EmailList';
import { EmptyState } from './EmptyState';
import { buildEmailItems, NO_ITEMS } from './emailItems';
import { FailedState } from './FailedState';
import { ListSurface } from './ListSurface';
import { LoadingPlaceholder } from './LoadingPlaceholder';
import { choosePageContent } from './pageContent';
import { useFirstPage } from './useFirstPage';

interface MailboxPageProps {
  mailboxId: string;
  folderType: FolderType;
  isActive: boolean;
  isPagerMoving: Signal<boolean>;
  /** Null on all pages but the committed folder's. */
  live: LiveList | null;
  selection: ReadonlySet<RowKey>;
}

/** Returns the former list object while it holds the same items, so that the list below need not compare them. */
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

/**
 * One page of the pager: the list of its folder. Placeholders lie over the empty list, which the user can still pull to
 * refresh.
 */
export const MailboxPage = memo(function MailboxPage(props: MailboxPageProps) {
  const { mailboxId, folderType, isActive, live } = props;
  const isCommitted = live !== null;
  const allMailQuery = useAppSelector(selectAllMailQuery);
  const query = useAppSelector(isCommitted ? selectCurrentListQuery : selectAllMailQuery);
  const hasAlias = useAppSelector((state) => state.alias.selected !== null);
  // Filters apply to the committed folder only. The pages beside it show all mail.
  const isFiltered = useAppSelector((state) => isCommitted && hasMessageFilters(state.message.filter));
  const hasAppliedFilter = isFiltered || hasAlias;

  const firstPage = useFirstPage(mailboxId, allMailQuery, props.isPagerMoving);
  const aliases = useAppSelector((state) => state.alias.data);
  const { userAddress } = useUserIdentity();
  const day = useMailDay();
  const previewItems = useMemo(
    () => buildEmailItems({ messages: firstPage.messages, aliases, userAddress, day }),
    [firstPage.messages, aliases, userAddress, day],
  );

  const isMarkedStale = useAppSelector((state) => state.message.staleMailboxIds.includes(mailboxId));
  // The list on screen is read at once, unless that fails.
  const isAwaitingList = !live || live.isStale || live.hasFailed;

  const held = useRef({ query, items: NO_ITEMS });
  const { source, shown, standIn } = choosePageContent({
    liveItems: live?.items ?? null,
    isStale: live?.isStale ?? false,
    hasFailed: live?.hasFailed ?? false,
    preview: isFiltered ? null : { snapshot: firstPage, items: previewItems },
    isPreviewOutdated: isMarkedStale && isAwaitingList,
    hasAppliedFilter,
    heldItems: held.current.query === query ? held.current.items : NO_ITEMS,
  });
  const drawnQuery = useRef(query);
  useEffect(() => {
    // When this is first drawn for another query, the store still has the list of the former one.
    if (source.length > 0 && drawnQuery.current === query) held.current = { query, items: source };
    drawnQuery.current = query;
  }, [source, query]);

  const emails = useSameList(shown);
  return (
    <ListSurface>
      <EmailList
        key={query}
        placeName={isFiltered ? undefined : `${mailboxId}${query}`}
        folderType={folderType}
        emails={emails}
        isActive={isActive}
        live={isActive ? live : null}
        selection={props.selection}
      />
      {emails.length === 0 && (
        <View style={[StyleSheet.absoluteFill, standIn === 'loading' ? styles.untouched : styles.passing]}>
          {standIn === 'loading' && <LoadingPlaceholder />}
          {standIn === 'failed' && <FailedState isTrying={live?.isTrying} onRetry={live?.onRetry} />}
          {standIn === 'empty' && <EmptyState folderType={folderType} hasAppliedFilter={hasAppliedFilter} />}
        </View>
      )}
    </ListSurface>
  );
});

/**
 * In a style sheet, because react-native-web translates "box-none" only there. In an inline style the former "none"
 * would remain.
 */
const styles = StyleSheet.create({
  untouched: { pointerEvents: 'none' },
  passing: { pointerEvents: 'box-none' },
});

import { memo, useEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { useMailDay } from '@/mail/people/useMailDay';
import type { Signal } from '@/platform/signal';
import { useAppSelector } from '@/store/hooks';
import { hasMessageFilters } from '../../lists/messageList';
import { selectAllMailQuery, selectCurrentListQuery } from '../../lists/messageListSelectors';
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
  /** On the committed folder's page alone. */
  live: LiveList | null;
  selection: ReadonlySet<RowKey>;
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

/**
 * One page of the pager: the list of its folder. What stands in its place while it is empty lies over it: it can still be
 * pulled down to refresh.
 */
export const MailboxPage = memo(function MailboxPage(props: MailboxPageProps) {
  const { mailboxId, folderType, isActive, live } = props;
  const isCommitted = live !== null;
  const allMailQuery = useAppSelector(selectAllMailQuery);
  const query = useAppSelector(isCommitted ? selectCurrentListQuery : selectAllMailQuery);
  const hasAlias = useAppSelector((state) => state.alias.selected !== null);
  // Filter words end where the folder does: beside it lies all mail.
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

  const held = useRef({ query, items: NO_ITEMS });
  const { source, shown, standIn } = choosePageContent({
    liveItems: live?.items ?? null,
    isStale: live?.isStale ?? false,
    hasFailed: live?.hasFailed ?? false,
    preview: isFiltered ? null : { snapshot: firstPage, items: previewItems },
    hasAppliedFilter,
    heldItems: held.current.query === query ? held.current.items : NO_ITEMS,
  });
  useEffect(() => {
    if (source.length > 0) held.current = { query, items: source };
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

/** A browser understands them only here: written into the view, "box-none" would leave the "none" before it. */
const styles = StyleSheet.create({
  untouched: { pointerEvents: 'none' },
  passing: { pointerEvents: 'box-none' },
});

/*
 * Joins the store's state, a folder's first page and the live list into the rows and the end piece
 * of one pager page. The committed folder takes its items from `live`, while a neighbour builds
 * them from its first page. The items then pass through an identity check, so that an unchanged
 * list reaches the rows as the same object. From the page, the row count and the state of the
 * attempts, `judgeList` decides what stands below the rows and whether a further page is due.
 */
import { memo, useEffect, useMemo, useRef } from 'react';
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
import { buildEmailItems } from './emailItems';
import { ListEnd } from './ListEnd';
import { ListSurface } from './ListSurface';
import { judgeList, NO_ATTEMPT } from './pageContent';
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
  // Written in an effect, so a render that React throws away can't replace the list that is on
  // screen.
  const before = useRef(items);
  // Compares by identity and position: a changed item, another order or another length gives a new
  // list. Two empty lists count as the same.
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
  const { mailboxId, folderType, isActive, live } = props;
  const isCommitted = live !== null;
  const allMailQuery = useAppSelector(selectAllMailQuery);
  // A neighbour uses the query for all mail, so a filter set in the committed folder doesn't
  // change its key or its scroll place.
  const query = useAppSelector(isCommitted ? selectCurrentListQuery : selectAllMailQuery);
  const hasAlias = useAppSelector((state) => state.alias.selected !== null);
  // Filters apply to the committed folder only. The pages beside it show all mail.
  const isFiltered = useAppSelector((state) => isCommitted && hasMessageFilters(state.message.filter));
  const hasAppliedFilter = isFiltered || hasAlias;

  const firstPage = useFirstPage(mailboxId, allMailQuery, props.isPagerMoving);
  // The first page is read with the query for all mail. Under a filter it would show messages that
  // don't pass, so the page stays undefined until the live one is there.
  const page = live?.page ?? (isFiltered ? undefined : firstPage);
  const aliases = useAppSelector((state) => state.alias.data);
  const { userAddress } = useUserIdentity();
  const day = useMailDay();
  // `day` is a dependency because the texts of the items change at midnight even if no message
  // does.
  const items = useMemo(
    () => live?.items ?? buildEmailItems({ messages: page?.results, aliases, userAddress, day }),
    [live?.items, page?.results, aliases, userAddress, day],
  );
  // `buildEmailItems` returns a new array for any list with rows, even if each item in it is an
  // old one.
  const emails = useSameList(items);

  const isMarkedStale = useAppSelector((state) => state.message.staleMailboxIds.includes(mailboxId));
  const { beginning = NO_ATTEMPT, nextPage = NO_ATTEMPT } = live ?? {};
  // For a neighbour the stale mark is enough. For the live list it counts only while the first
  // read runs or after it has failed: marked stale with neither, the list isn't outdated.
  const { end, isNextPageDue } = judgeList({
    page,
    rows: emails.length,
    // The list on screen is read at once, unless that fails.
    isOutdated: isMarkedStale && (!live || beginning.isUnderWay || beginning.hasFailed),
    beginning,
    nextPage,
  });
  // A new query remounts the list, which then reads the scroll place kept for that query; a
  // filtered list has none and begins at its top. The list gets `live` only while active, but the
  // end piece gets it whenever the folder is committed, so a failure there can still be retried.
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
        isNextPageDue={isNextPageDue}
      >
        <ListEnd
          end={end}
          hasRows={emails.length > 0}
          live={live}
          folderType={folderType}
          hasAppliedFilter={hasAppliedFilter}
        />
      </EmailList>
    </ListSurface>
  );
});

/*
 * Draws one page for each folder in the store and leaves the place of an unmounted folder empty.
 * Only the committed folder's page gets the live list, and only the page the pager shows gets the
 * selection, so the two can briefly be on different pages during a change of folder. Several
 * folders go into a pager, one folder is returned without it, and with no folders an empty inbox
 * list carries the loading or failure state.
 */
import { type ComponentProps, memo } from 'react';
import { resolveMailboxType } from '@/mail/folders/folderModel';
import { useAppSelector } from '@/store/hooks';
import { VpnPromoBanner } from '../banner/VpnPromoBanner';
import { EmailList } from '../list/EmailList';
import { NO_ITEMS } from '../list/emailItems';
import { ListEnd } from '../list/ListEnd';
import { ListSurface } from '../list/ListSurface';
import { MailboxPage } from '../list/MailboxPage';
import { judgeList } from '../list/pageContent';
import { MailboxPager } from '../pager/MailboxPager';
import { PagerPage } from '../pager/PagerPage';
import type { FolderPager } from '../pager/useFolderPager';
import { useMountedPages } from '../pager/useMountedPages';
import type { RowKey } from '../rows/emailListItem';
import type { CommittedList } from './useCommittedList';

/**
 * One shared set for the pages without a selection. A new set on each render would count as a
 * changed prop and defeat the memo of FolderPage.
 */
const NO_SELECTION: ReadonlySet<RowKey> = new Set();

interface FolderPagesProps {
  list: CommittedList;
  pager: FolderPager;
  selection: ReadonlySet<RowKey>;
}

/** The folders' lists, side by side in a pager. A single folder needs none. */
export const FolderPages = memo(function FolderPages({ list, pager, selection }: FolderPagesProps) {
  const folders = useAppSelector((state) => state.mailbox.data);
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const mountedIds = useMountedPages(pager, committedId);

  // An unmounted folder yields null instead of being dropped, so `pages` stays as long as
  // `folders` and each index is still the folder's place.
  const pages = folders.map((folder, place) => {
    if (!mountedIds.has(folder.id)) return null;
    const isActive = folder.id === pager.shownId;
    return (
      <FolderPage
        key={folder.id}
        mailboxId={folder.id}
        folderType={resolveMailboxType(folder)}
        place={place}
        pageCount={folders.length}
        isActive={isActive}
        isPagerMoving={pager.isMoving}
        live={folder.id === committedId ? list.live : null}
        selection={isActive ? selection : NO_SELECTION}
      />
    );
  });
  if (pages.length > 1) {
    // findIndex gives -1 when the committed folder is not in the list or none is committed yet;
    // Math.max turns that into page 0.
    const initialPage = folders.findIndex(({ id }) => id === committedId);
    return (
      <MailboxPager initialPage={Math.max(0, initialPage)} pageCount={folders.length} {...pager.pagerProps}>
        {pages}
      </MailboxPager>
    );
  }
  if (pages.length === 1) return pages;
  // Without folders there is no page to judge, so the end of the list is decided from the live
  // state with zero rows.
  const { end } = judgeList({ ...list.live, page: undefined, rows: 0, isOutdated: false });
  return (
    <ListSurface>
      <EmailList
        placeName={undefined}
        folderType="inbox"
        emails={NO_ITEMS}
        isActive
        live={list.live}
        selection={NO_SELECTION}
      >
        <ListEnd end={end} hasRows={false} live={list.live} folderType="inbox" hasAppliedFilter={false} />
      </EmailList>
    </ListSurface>
  );
});

/**
 * `place` and `pageCount` are for the surrounding PagerPage; the other props go on to MailboxPage
 * unchanged.
 */
interface FolderPageProps extends ComponentProps<typeof MailboxPage> {
  place: number;
  pageCount: number;
}

/** Memoized: only pages with changes are drawn again. */
const FolderPage = memo(function FolderPage({ place, pageCount, ...page }: FolderPageProps) {
  return (
    <PagerPage isActive={page.isActive} place={place} pageCount={pageCount}>
      {page.folderType === 'inbox' && <VpnPromoBanner />}
      <MailboxPage {...page} />
    </PagerPage>
  );
});

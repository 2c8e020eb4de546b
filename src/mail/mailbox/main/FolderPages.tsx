import { type ComponentProps, memo } from 'react';
import { resolveMailboxType } from '@/mail/folders/folderModel';
import { useAppSelector } from '@/store/hooks';
import { VpnPromoBanner } from '../banner/VpnPromoBanner';
import { EmptyState } from '../list/EmptyState';
import { FailedState } from '../list/FailedState';
import { ListSurface } from '../list/ListSurface';
import { LoadingPlaceholder } from '../list/LoadingPlaceholder';
import { MailboxPage } from '../list/MailboxPage';
import { MailboxPager } from '../pager/MailboxPager';
import { PagerPage } from '../pager/PagerPage';
import type { FolderPager } from '../pager/useFolderPager';
import { useMountedPages } from '../pager/useMountedPages';
import type { RowKey } from '../rows/emailListItem';
import type { CommittedList } from './useCommittedList';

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
    const initialPage = folders.findIndex(({ id }) => id === committedId);
    return (
      <MailboxPager initialPage={Math.max(0, initialPage)} pageCount={folders.length} {...pager.pagerProps}>
        {pages}
      </MailboxPager>
    );
  }
  if (pages.length === 1) return pages;
  return (
    <ListSurface>
      {list.isTitlePending && <LoadingPlaceholder />}
      {!list.isTitlePending && list.live.hasFailed && (
        <FailedState isTrying={list.live.isTrying} onRetry={list.live.onRetry} />
      )}
      {!list.isTitlePending && !list.live.hasFailed && (
        <EmptyState folderType="inbox" hasAppliedFilter={false} />
      )}
    </ListSurface>
  );
});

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

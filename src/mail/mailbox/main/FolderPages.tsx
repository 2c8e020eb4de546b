import { useAppSelector } from '@/store/hooks';
import { resolveMailboxType } from '../../folders/folderModel';
import { VpnPromoBanner } from '../banner/VpnPromoBanner';
import { EmptyState } from '../list/EmptyState';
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

/** The folders' lists side by side; a single one needs no pager. */
export function FolderPages({ list, pager, selection }: FolderPagesProps) {
  const folders = useAppSelector((state) => state.mailbox.data);
  const committedId = useAppSelector((state) => state.mailbox.selected?.id);
  const mountedIds = useMountedPages(pager, committedId);

  const pages = folders.map((folder) => {
    const folderType = resolveMailboxType(folder);
    const isActive = folder.id === pager.shownId;
    return (
      <PagerPage key={folder.id} isActive={isActive}>
        {folderType === 'inbox' && <VpnPromoBanner />}
        {mountedIds.has(folder.id) && (
          <MailboxPage
            mailboxId={folder.id}
            folderType={folderType}
            isActive={isActive}
            isPagerMoving={pager.isMoving}
            live={folder.id === committedId ? list.live : null}
            selection={isActive ? selection : NO_SELECTION}
          />
        )}
      </PagerPage>
    );
  });
  if (pages.length > 1) {
    const initialPage = folders.findIndex(({ id }) => id === committedId);
    return (
      <MailboxPager initialPage={Math.max(0, initialPage)} {...pager.pagerProps}>
        {pages}
      </MailboxPager>
    );
  }
  if (pages.length === 1) return pages;
  return (
    <ListSurface>
      {list.isTitlePending ? (
        <LoadingPlaceholder />
      ) : (
        <EmptyState folderType="inbox" hasAppliedFilter={false} />
      )}
    </ListSurface>
  );
}

import { useState } from 'react';
import type { MailboxRecord } from '@/mail/folders/types';
import { useAppSelector } from '@/store/hooks';
import { resolveMailboxType } from '../../folders/folderModel';
import { selectAllMailQuery, selectCurrentListQuery } from '../../lists/messageListSelectors';
import { VpnPromoBanner } from '../banner/VpnPromoBanner';
import type { RowSurroundings } from '../list/EmailRow';
import { EmptyState } from '../list/EmptyState';
import { ListSurface } from '../list/ListSurface';
import { LoadingPlaceholder } from '../list/LoadingPlaceholder';
import { MailboxPage } from '../list/MailboxPage';
import { MailboxPager } from '../pager/MailboxPager';
import { PagerPage } from '../pager/PagerPage';
import type { RowKey } from '../types';
import type { CommittedList } from './useCommittedList';
import { type FolderPagesModel, TAB_BAR_LINK } from './useFolderPages';

const NO_SELECTION: ReadonlySet<RowKey> = new Set();

interface FolderPagesProps {
  list: CommittedList;
  pages: FolderPagesModel;
  selection: ReadonlySet<RowKey>;
  surroundings: RowSurroundings;
  contentBottomInset: number;
}

/** The folders' lists side by side; a single one needs no pager. */
export function FolderPages({ list, pages, ...props }: FolderPagesProps) {
  const { folders, hasFilterWords, alias, resetFilters } = list;
  const committedId = list.committed?.id;
  const { shownId, pagerProps } = pages.pager;
  const query = useAppSelector(selectCurrentListQuery);
  const allMailQuery = useAppSelector(selectAllMailQuery);
  // For the life of the screen: a page that was put away comes back where the user left it.
  const [scrollOffsetStore] = useState(() => new Map<string, number>());

  const renderPage = (folder: MailboxRecord) => {
    const folderType = resolveMailboxType(folder);
    const isActive = folder.id === shownId;
    const isCommitted = folder.id === committedId;
    // Filter words end where the folder does: beside it lies all mail.
    const isFiltered = isCommitted && hasFilterWords;
    return (
      <PagerPage key={folder.id} isActive={isActive}>
        {folderType === 'inbox' && <VpnPromoBanner />}
        {pages.mountedIds.has(folder.id) && (
          <MailboxPage
            mailboxId={folder.id}
            folderType={folderType}
            isActive={isActive}
            live={isCommitted ? list.live : null}
            previewQuery={isFiltered ? null : allMailQuery}
            isPagerMoving={pages.isPagerMoving}
            hasAppliedFilter={isFiltered || alias !== null}
            listParamsKey={isCommitted ? query : allMailQuery}
            selection={isActive ? props.selection : NO_SELECTION}
            aliases={list.aliases}
            userAddress={list.userAddress}
            surroundings={props.surroundings}
            scrollOffsetStore={scrollOffsetStore}
            contentBottomInset={props.contentBottomInset}
            onResetFilters={resetFilters}
          />
        )}
      </PagerPage>
    );
  };

  if (folders.length > 1) {
    const initialPage = folders.findIndex(({ id }) => id === committedId);
    return (
      <MailboxPager linkId={TAB_BAR_LINK} initialPage={Math.max(0, initialPage)} {...pagerProps}>
        {folders.map(renderPage)}
      </MailboxPager>
    );
  }
  if (folders[0]) return renderPage(folders[0]);
  return (
    <ListSurface>
      {list.isTitlePending ? (
        <LoadingPlaceholder />
      ) : (
        <EmptyState
          folderType="inbox"
          hasAppliedFilter={false}
          contentBottomInset={props.contentBottomInset}
          onResetFilters={resetFilters}
        />
      )}
    </ListSurface>
  );
}

/*
 * Connects the bottom toolbar to the list, the selection, the search mode and navigation. The
 * selected keys are matched with the list's rows to find out which read and star states the
 * selection contains. The mail actions come from the caller, while the filter sheet and the
 * composer are opened here.
 */
import { useNavigation } from '@react-navigation/native';
import { Paths } from '@/navigation/paths';
import { presentSheet, SheetName } from '@/ui/sheets';
import { getMailboxFlags } from '../../folders/folderModel';
import { getFilteredLabel } from '../header/headerTexts';
import { getRowKey } from '../list/emailItems';
import type { SearchMode } from '../search/useSearchMode';
import { BottomToolbar } from '../toolbar/BottomToolbar';
import type { ListActions, RowKey } from '../types';
import type { CommittedList } from './useCommittedList';

interface MainToolbarProps {
  list: CommittedList;
  selection: ReadonlySet<RowKey>;
  actions: ListActions;
  searchMode: SearchMode;
}

export function MainToolbar({ list, selection, actions, searchMode }: MainToolbarProps) {
  const navigation = useNavigation();
  // The flags come from the committed folder, not from the page a swipe is passing over.
  const { isTrashFolder, isDraftsFolder } = getMailboxFlags(list.committed);
  const isSelecting = selection.size > 0;
  // Skips the pass over all rows while nothing is selected. One matching row is enough for the
  // flags below: with three selected rows of which one is unread, `hasUnreadEmails` is true. For
  // an empty selection both flags are false.
  const selected = isSelecting ? list.items.filter((item) => selection.has(getRowKey(item))) : [];
  return (
    <BottomToolbar
      isSelectionMode={isSelecting}
      isSearchMode={searchMode.isSearchMode}
      searchText={searchMode.search.searchText}
      isFiltered={list.hasAppliedFilter}
      filteredLabel={getFilteredLabel(list.filter, list.alias)}
      isTrashFolder={isTrashFolder}
      isDraftsFolder={isDraftsFolder}
      hasUnreadEmails={selected.some(({ isRead }) => !isRead)}
      hasStarredEmails={selected.some(({ isStarred }) => isStarred)}
      onFilterPress={openFilter}
      onSearchPress={searchMode.open}
      onComposePress={() => navigation.navigate(Paths.Composer, { mode: 'new' })}
      onSearchTextChange={searchMode.search.handleChangeText}
      onSearchSubmit={searchMode.submit}
      onSearchCancel={searchMode.cancel}
      onUnreadPress={actions.readSelection}
      onStarPress={actions.starSelection}
      onMoveToPress={actions.openMoveToFolder}
      onTrashPress={actions.trashSelection}
    />
  );
}

/**
 * Outside the component, so the handler is the same function on every render. `void` drops the
 * result, as nobody waits for the sheet.
 */
const openFilter = () => void presentSheet(SheetName.Filter);

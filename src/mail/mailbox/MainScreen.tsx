/*
 * Joins the parts of the mail screen: hooks supply the pager, the list, the selection and the
 * search mode, and the results go down as props or, for the rows, through
 * `ListSurroundingsProvider`. The order of the hooks follows the data: the list gives the items,
 * these give the screen and selection, the screen gives the actions, and the actions are needed
 * for opening messages. Search covers the folder lists without unmounting them.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { shieldTaps } from '@/ui/controls';
import { Layer } from '@/ui/layers';
import { SheetsOnDemand } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { useLeavingSelection } from './actions/useLeavingSelection';
import { useListActions } from './actions/useListActions';
import { BannerInSight } from './banner/VpnPromoBanner';
import { useColdStart } from './coldStart/useColdStart';
import { Header } from './header/Header';
import { ListSurroundingsProvider } from './list/EmailRow';
import { FolderPages } from './main/FolderPages';
import { useAddressRefresh } from './main/useAddressRefresh';
import { useCommittedList } from './main/useCommittedList';
import { useFirstBodies } from './main/useFirstBodies';
import { useListOnScreen } from './main/useListOnScreen';
import { useListSurroundings } from './main/useListSurroundings';
import { useMessageOpening } from './opening/useMessageOpening';
import { createGestureGuard } from './pager/gestureGuard';
import { useFolderPager } from './pager/useFolderPager';
import { getRowKey } from './rows/emailListItem';
import { SearchContent } from './search/SearchContent';
import { useSearchMode } from './search/useSearchMode';
import { MainBottomSheets } from './sheets/MainBottomSheets';
import { BottomToolbar } from './toolbar/BottomToolbar';

/** The first screen of a signed-in account: the mail of its folders, side by side. */
export function Main() {
  const { colors } = useTheme();
  // The function is passed without being called, so React creates one guard when the screen mounts
  // and keeps it. Pager, list and surroundings have to share this same object; a new one at each
  // render would separate them.
  const [guard] = useState(createGestureGuard);
  const pager = useFolderPager(guard);
  const list = useCommittedList();
  const { items, isTitlePending } = list;
  const { screen, selection } = useListOnScreen(items, guard);
  const searchMode = useSearchMode();
  const { isSearchMode } = searchMode;
  const actions = useListActions(screen);
  const opening = useMessageOpening(screen, actions);
  // Derived from the selection and not stored, so the two can't disagree: clearing the last key
  // also ends selecting.
  const isSelecting = selection.size > 0;
  const surroundings = useListSurroundings({ actions, opening, guard, pager, isSelecting, isSearchMode });
  useLeavingSelection(isSelecting, actions);
  // The list appears under the finger that has closed or deleted a message.
  useFocusEffect(shieldTaps);
  useColdStart();
  useAddressRefresh();
  useFirstBodies(list);

  // The selection holds row keys, so the toolbar gets its rows by filtering the items; with
  // nothing selected the long list isn't searched. `SearchContent` exists only during a search,
  // while the covered layer keeps its lists mounted.
  return (
    <View style={[styles.fill, { backgroundColor: colors.bgApp }]}>
      <Header
        pager={pager}
        items={items}
        selectedCount={selection.size}
        actions={actions}
        isSearchMode={isSearchMode}
        isTitlePending={isTitlePending}
      />
      {/* Before the lists, so that the Tab key reaches the toolbar without passing a thousand rows. */}
      <BottomToolbar
        selected={isSelecting ? items.filter((item) => selection.has(getRowKey(item))) : []}
        actions={actions}
        searchMode={searchMode}
      />
      <Layer isCovered={isSearchMode} style={styles.fill}>
        <ListSurroundingsProvider value={surroundings}>
          <BannerInSight value={!isSearchMode}>
            <FolderPages list={list} pager={pager} selection={selection} />
          </BannerInSight>
        </ListSurroundingsProvider>
      </Layer>
      {isSearchMode && <SearchContent mode={searchMode} />}
      <SheetsOnDemand>
        {() => <MainBottomSheets {...opening.sheets} onSelectMoveToMailbox={actions.moveSelection} />}
      </SheetsOnDemand>
    </View>
  );
}

/**
 * Used for the root and for the layer of lists, which thereby takes the height that its siblings
 * leave free.
 */
const styles = StyleSheet.create({ fill: { flex: 1 } });

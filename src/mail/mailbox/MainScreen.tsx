import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { isMailboxType } from '../folders/folderModel';
import { useListActions } from './actions/useListActions';
import { useColdStart } from './coldStart/useColdStart';
import { SEARCH_HEADER_HEIGHT } from './header/Header';
import type { RowSurroundings } from './list/EmailRow';
import { FolderPages } from './main/FolderPages';
import { MainHeader } from './main/MainHeader';
import { MainToolbar } from './main/MainToolbar';
import { useAddressRefresh } from './main/useAddressRefresh';
import { useCommittedList } from './main/useCommittedList';
import { useFirstBodies } from './main/useFirstBodies';
import { useFolderPages } from './main/useFolderPages';
import { useListOnScreen } from './main/useListOnScreen';
import { usePagingLock } from './main/usePagingLock';
import { useUserIdentity } from './main/useUserIdentity';
import { useMessageOpening } from './opening/useMessageOpening';
import { createGestureGuard } from './pager/gestureGuard';
import { SearchContent } from './search/SearchContent';
import { useSearchMode } from './search/useSearchMode';
import { MainBottomSheets } from './sheets/MainBottomSheets';
import { getBottomToolbarInset } from './toolbar/toolbarGeometry';

/** The first screen of a signed-in account: its folders side by side, with everything that is done to mail in lists. */
export function Main() {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const contentBottomInset = getBottomToolbarInset(insets.bottom);
  const { userId, userName, userAddress } = useUserIdentity();
  const [guard] = useState(createGestureGuard);

  const list = useCommittedList(userAddress);
  const { folders, committed, items } = list;
  const committedId = committed?.id;
  const { screen, selection, selectionMode } = useListOnScreen({ items, guard });
  const pages = useFolderPages({ folders, committedId, guard, screen });
  useColdStart({ mailboxIds: pages.mailboxIds, committedId });
  useAddressRefresh();
  useFirstBodies(list, userId);

  const searchMode = useSearchMode(committedId);
  const { isSearchMode, search } = searchMode;
  const actions = useListActions(screen);
  const opening = useMessageOpening(screen, actions);
  const { press, pressIn } = opening;
  const lock = usePagingLock({
    guard,
    pager: pages.pager.pagerProps.ref,
    isSelecting: selection.size > 0,
    isSearchMode,
    committedId,
  });
  const surroundings = useMemo<RowSurroundings>(
    () => ({
      actions,
      opening: { press, pressIn },
      selectionMode,
      onSwipeGestureActiveChange: lock.onSwipeGestureActiveChange,
      onSwipeOpenChange: lock.onSwipeOpenChange,
    }),
    [actions, press, pressIn, selectionMode, lock],
  );

  const draftMailboxIds = useMemo(
    () => new Set(folders.filter((folder) => isMailboxType(folder, 'drafts')).map(({ id }) => id)),
    [folders],
  );
  return (
    <View style={[styles.fill, { backgroundColor: colors.bgApp }]}>
      <MainHeader
        list={list}
        pages={pages}
        selectedCount={selection.size}
        screen={screen}
        actions={actions}
        isSearchMode={isSearchMode}
        userName={userName}
      />
      <Layer isCovered={isSearchMode} style={styles.fill}>
        <FolderPages
          list={list}
          pages={pages}
          selection={selection}
          surroundings={surroundings}
          contentBottomInset={contentBottomInset}
        />
      </Layer>
      {isSearchMode && (
        <Animated.View
          entering={FadeIn.duration(200)}
          exiting={FadeOut.duration(200)}
          style={[styles.search, { top: insets.top + SEARCH_HEADER_HEIGHT, backgroundColor: colors.bgApp }]}
        >
          <SearchContent
            searchText={search.searchText}
            suggestions={search.suggestions}
            searchHistory={searchMode.searchHistory}
            isSearching={search.isSearching}
            hasFailed={search.hasFailed}
            messages={search.displayMessages}
            draftMailboxIds={draftMailboxIds}
            contentBottomInset={contentBottomInset}
            {...searchMode.contentHandlers}
          />
        </Animated.View>
      )}
      <MainToolbar list={list} selection={selection} actions={actions} searchMode={searchMode} />
      <MainBottomSheets
        mailboxes={folders}
        selectedMailbox={committed}
        onSelectMoveToMailbox={actions.moveSelection}
        {...opening.sheets}
      />
      {opening.v2vSheet}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  search: { position: 'absolute', bottom: 0, left: 0, right: 0 },
});

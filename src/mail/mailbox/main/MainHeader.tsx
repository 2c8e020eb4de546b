/*
 * Builds the header from the committed list and the state of the pager. The title follows the
 * folder in view, while the highlighted tab follows the pager's shown folder, so during a swipe
 * the two may differ. Selecting rows switches the header to selection mode and disables the tabs.
 */
import { useNavigation } from '@react-navigation/native';
import { useCallback, useMemo } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Paths } from '@/navigation/paths';
import { useStableCallback } from '@/ui/hooks';
import { presentSheet, SheetName } from '@/ui/sheets';
import { Header } from '../header/Header';
import { getTitleCount, toTab } from '../header/headerTexts';
import { MailboxTabBar } from '../header/MailboxTabBar';
import { MailboxTabBarSkeleton } from '../header/MailboxTabBarSkeleton';
import { useTabBarTheme } from '../header/useTabBarTheme';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import type { ListActions, ListOnScreen } from '../types';
import type { CommittedList } from './useCommittedList';
import { type FolderPagesModel, TAB_BAR_LINK } from './useFolderPages';

interface MainHeaderProps {
  list: CommittedList;
  pages: FolderPagesModel;
  selectedCount: number;
  screen: ListOnScreen;
  actions: ListActions;
  isSearchMode: boolean;
  userName: string;
}

/** Folders by tab, and the title of the folder in view: it follows the finger before the folder is chosen. */
export function MainHeader({ list, pages, selectedCount, screen, actions, ...props }: MainHeaderProps) {
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const theme = useTabBarTheme();
  const { folders, committed, isTitlePending } = list;
  const { shownId, visibleId, onTabPress } = pages.pager;
  const isSelecting = selectedCount > 0;

  const find = (id: string | undefined) => folders.find((folder) => folder.id === id);
  // The first folder found wins: the one in view, then the shown one, then the committed one. An
  // id that is no longer in `folders` simply falls through to the next.
  const folderInView = find(visibleId) ?? find(shownId) ?? committed ?? undefined;
  const activeFolder = find(shownId) ?? committed;
  // Falls back to the first tab: with no active folder findIndex returns -1, which is no valid tab
  // index.
  const activeIndex = Math.max(
    0,
    folders.findIndex(({ id }) => id === activeFolder?.id),
  );

  const tabs = useMemo(() => folders.map(toTab), [folders]);
  // Keeps one identity across renders, so a new `onTabPress` from the pager does not rebuild
  // `renderTabBar` below.
  const pressTab = useStableCallback(onTabPress);
  // The tab bar is passed as a render function, so everything it reads has to be in the
  // dependencies; otherwise the header would keep drawing old tabs.
  const renderTabBar = useCallback(() => {
    if (tabs.length > 1) {
      return (
        <MailboxTabBar
          tabs={tabs}
          activeIndex={activeIndex}
          activeMailboxId={activeFolder?.id}
          disabled={isSelecting}
          linkId={TAB_BAR_LINK}
          onTabPress={pressTab}
          theme={theme}
        />
      );
    }
    // With one folder or none there is nothing to switch between. The skeleton appears only while
    // the title is pending.
    return isTitlePending ? <MailboxTabBarSkeleton theme={theme} /> : null;
  }, [tabs, activeIndex, activeFolder?.id, isSelecting, pressTab, theme, isTitlePending]);

  // The hooks inside these props run on every render because nothing returns before this point; an
  // early return above would break their order. The total is capped at the selection limit, so it
  // never promises more rows than that limit. An empty path falls back to the folder's name.
  return (
    <Header
      {...props}
      paddingTop={insets.top}
      isSelectionMode={isSelecting}
      selectedCount={selectedCount}
      totalCount={Math.min(list.items.length, MAX_SELECTION_COUNT)}
      onSelectAll={actions.selectAll}
      onCancelSelection={useCallback(() => screen.setSelection([]), [screen])}
      mailboxName={folderInView?.path || folderInView?.name || ''}
      mailboxTotal={getTitleCount(folderInView, committed?.id, list.alias, list.items)}
      isTitlePending={isTitlePending}
      onTitlePress={useCallback(() => navigation.navigate(Paths.Folders), [navigation])}
      onProfilePress={openProfile}
      renderTabBar={renderTabBar}
    />
  );
}

const openProfile = () => void presentSheet(SheetName.Profile);

import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getMailboxName } from '@/mail/folders/folderModel';
import { useAppSelector } from '@/store/hooks';
import { Layer } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import type { ListActions } from '../actions/listActions';
import type { FolderPager } from '../pager/useFolderPager';
import type { EmailListItem } from '../rows/emailListItem';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';
import { useSearchMorphProgress } from '../search/useSearchMorph';
import { getTitleCount } from './headerTexts';
import { MailboxTabBar, TAB_BAR_HEIGHT } from './MailboxTabBar';
import { SelectionBar } from './SelectionBar';
import { TitleRow } from './TitleRow';

const CONTENT_HEIGHT = 118;
/** Its height below the safe area while the search is open. */
export const SEARCH_HEADER_HEIGHT = 46;
export const HEADER_CORNER = 24;
const HEADER_RISE = CONTENT_HEIGHT - SEARCH_HEADER_HEIGHT;
const TITLE_RISE = 8;

interface HeaderProps {
  pager: FolderPager;
  /** The rows of the committed folder. */
  items: readonly EmailListItem[];
  selectedCount: number;
  actions: ListActions;
  isSearchMode: boolean;
  /** The folders have not been loaded yet. */
  isTitlePending: boolean;
}

/**
 * The tabs of the folders, the title of the folder in view, and the button to the profile. While rows are selected, the
 * selection bar takes their place. The title changes during a swipe, before the folder is committed. When the search
 * opens, the header is drawn smaller but keeps its height in the layout, so that the lists below need no new layout in
 * each frame.
 */
export function Header(props: HeaderProps) {
  const { pager, items, selectedCount, actions, isSearchMode, isTitlePending } = props;
  const { colors } = useTheme();
  const paddingTop = useSafeAreaInsets().top;
  const folders = useAppSelector((state) => state.mailbox.data);
  const committed = useAppSelector((state) => state.mailbox.selected);
  const alias = useAppSelector((state) => state.alias.selected);
  const find = (id: string | undefined) => folders.find((folder) => folder.id === id);
  const folderInView = find(pager.visibleId) ?? find(pager.shownId) ?? committed ?? undefined;

  const morph = useSearchMorphProgress();
  const surface = useAnimatedStyle(() => ({
    transform: [{ translateY: -HEADER_RISE * morph.value }],
  }));
  const titleLook = useAnimatedStyle(() => ({
    opacity: 1 - morph.value,
    transform: [{ translateY: -TITLE_RISE * morph.value }],
  }));
  return (
    <View style={[styles.header, { paddingTop }]}>
      <Animated.View style={[styles.surface, { backgroundColor: colors.bgSurface }, surface]} />
      <View style={styles.content}>
        {selectedCount > 0 ? (
          <SelectionBar
            selectedCount={selectedCount}
            totalCount={Math.min(items.length, MAX_SELECTION_COUNT)}
            onSelectAll={actions.selectAll}
            onCancelSelection={actions.cancelSelection}
          />
        ) : (
          <>
            <View style={styles.tabBar}>
              {folders.length !== 1 && (
                <MailboxTabBar
                  activeMailboxId={pager.shownId ?? committed?.id}
                  isPending={isTitlePending}
                  onTabPress={pager.onTabPress}
                />
              )}
            </View>
            <Layer isCovered={isSearchMode}>
              <Animated.View style={titleLook}>
                <TitleRow
                  title={folderInView ? getMailboxName(folderInView) : ''}
                  mailboxTotal={getTitleCount(folderInView, committed?.id, alias, items)}
                  isTitlePending={isTitlePending}
                />
              </Animated.View>
            </Layer>
          </>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { zIndex: 2, pointerEvents: 'box-none' },
  // Begins above the window's edge, beyond which it slides when the search opens.
  surface: {
    position: 'absolute',
    top: -HEADER_RISE,
    bottom: 0,
    left: 0,
    right: 0,
    borderBottomLeftRadius: HEADER_CORNER,
    borderBottomRightRadius: HEADER_CORNER,
  },
  content: { height: CONTENT_HEIGHT, paddingHorizontal: 16, pointerEvents: 'box-none' },
  tabBar: { height: TAB_BAR_HEIGHT, marginTop: 6, marginBottom: 14 },
});

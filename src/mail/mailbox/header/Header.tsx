import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';
import { searchMorphProgress } from '../search/searchMorph';
import type { HeaderProps } from '../types';
import { TAB_BAR_HEIGHT } from './MailboxTabBar';
import { SelectionBar } from './SelectionBar';
import { TitleRow } from './TitleRow';

const CONTENT_HEIGHT = 118;
/** What it shows of itself, below the safe area, while the search is open. */
export const SEARCH_HEADER_HEIGHT = 46;
const HEADER_RISE = CONTENT_HEIGHT - SEARCH_HEADER_HEIGHT;
const TITLE_RISE = 8;

/**
 * The folders, the title of the one in view and the way to the profile; the selection while there is one. For the
 * search it only draws itself smaller: it keeps its room, so that no list below has to be laid out in every frame.
 */
export const Header = memo(function Header(props: HeaderProps) {
  const { paddingTop, isSelectionMode, isSearchMode, renderTabBar } = props;
  const { colors } = useTheme();
  const surface = useAnimatedStyle(() => ({
    transform: [{ translateY: -HEADER_RISE * searchMorphProgress.value }],
  }));
  const titleLook = useAnimatedStyle(() => ({
    opacity: 1 - searchMorphProgress.value,
    transform: [{ translateY: -TITLE_RISE * searchMorphProgress.value }],
  }));
  return (
    <View style={[styles.header, { paddingTop }]}>
      <Animated.View style={[styles.surface, { backgroundColor: colors.bgSurface }, surface]} />
      <View style={styles.content}>
        {isSelectionMode ? (
          <SelectionBar {...props} />
        ) : (
          <>
            <View style={styles.tabBar}>{renderTabBar()}</View>
            <Animated.View style={[isSearchMode && styles.untouchable, titleLook]}>
              <TitleRow {...props} />
            </Animated.View>
          </>
        )}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  header: { zIndex: 2, pointerEvents: 'box-none' },
  // Reaches above the window, out of which it slides.
  surface: {
    position: 'absolute',
    top: -HEADER_RISE,
    bottom: 0,
    left: 0,
    right: 0,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
  },
  content: { height: CONTENT_HEIGHT, paddingHorizontal: 16, pointerEvents: 'box-none' },
  tabBar: { height: TAB_BAR_HEIGHT, marginTop: 6, marginBottom: 14 },
  untouchable: { pointerEvents: 'none' },
});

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
const SEARCH_CONTENT_HEIGHT = 46;
const TITLE_RISE = 8;

/** The folders, the title of the one in view and the way to the profile; the selection while there is one. */
export const Header = memo(function Header(props: HeaderProps) {
  const { paddingTop, isSelectionMode, isSearchMode, renderTabBar } = props;
  const { colors } = useTheme();
  const contentHeight = useAnimatedStyle(() => ({
    height: CONTENT_HEIGHT - (CONTENT_HEIGHT - SEARCH_CONTENT_HEIGHT) * searchMorphProgress.value,
  }));
  const titleLook = useAnimatedStyle(() => ({
    opacity: 1 - searchMorphProgress.value,
    transform: [{ translateY: -TITLE_RISE * searchMorphProgress.value }],
  }));
  return (
    <View style={[styles.header, { paddingTop, backgroundColor: colors.bgSurface }]}>
      <Animated.View style={[styles.content, contentHeight]}>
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
      </Animated.View>
    </View>
  );
});

const styles = StyleSheet.create({
  header: { zIndex: 2, borderBottomLeftRadius: 24, borderBottomRightRadius: 24 },
  content: { overflow: 'hidden', paddingHorizontal: 16 },
  tabBar: { height: TAB_BAR_HEIGHT, marginTop: 6, marginBottom: 14 },
  untouchable: { pointerEvents: 'none' },
});

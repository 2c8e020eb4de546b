/*
 * Draws a horizontally scrolling strip of folder tabs with one sliding mark behind them. The tabs
 * report their widths when they are laid out; widths and page progress together give the place of
 * the mark and the scroll offset, both worked out in worklets without a React render. The active
 * id from the props decides how many tabs are drawn at least and which one counts as active.
 * Scrolling by hand asks for more tabs when the drawn part runs short.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  scrollTo,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';
import { TAB_KEYS } from '@/platform/listKeys';
import { useAppSelector } from '@/store/hooks';
import { usePageProgress } from '../pager/usePageProgress';
import { toTab } from './headerTexts';
import { MailboxTabItem } from './MailboxTabItem';
import { getActivePlace, getCentredOffset, STRIP_INSET } from './tabMotion';
import { useDrawnTabs } from './useDrawnTabs';
import { useTabBarTheme } from './useTabBarTheme';
import { useTabWidths } from './useTabWidths';

export const TAB_BAR_HEIGHT = 40;

interface MailboxTabBarProps {
  activeMailboxId: string | undefined;
  /** The folders have not been loaded yet: the bar keeps its height. */
  isPending: boolean;
  onTabPress: (mailboxId: string) => void;
}

/** The tabs of the folders. The mark of the active tab moves with the pages, on the animation thread. */
export const MailboxTabBar = memo(function MailboxTabBar(props: MailboxTabBarProps) {
  const { activeMailboxId, isPending, onTabPress } = props;
  const theme = useTabBarTheme();
  const folders = useAppSelector((state) => state.mailbox.data);
  // -1 when no folder has the active id: no tab is then marked active, and the drawn count stays
  // at what scrolling has reached.
  const activeIndex = folders.findIndex(({ id }) => id === activeMailboxId);
  const { count, onRoomLeft } = useDrawnTabs(folders.length, activeIndex);
  // The memo keeps the array the same between renders, so that the widths are published again only
  // after a change of folders or count, or a new layout.
  const tabs = useMemo(() => folders.slice(0, count).map(toTab), [folders, count]);
  const { widths, onTabLayout } = useTabWidths(tabs);
  const strip = useAnimatedRef<Animated.ScrollView>();
  const viewWidth = useSharedValue(0);
  const pageProgress = usePageProgress();

  const marker = useAnimatedStyle(() => {
    const place = getActivePlace(widths.value, pageProgress.value);
    // Places count from the first tab, the mark from the strip's edge, hence the inset: with tabs
    // 60 and 80 wide, page 1 gives x = 60 and a shift of 63.
    return place
      ? { opacity: 1, width: place.width, transform: [{ translateX: place.x + STRIP_INSET }] }
      : { opacity: 0, width: 0, transform: [{ translateX: 0 }] };
  });
  // Scrolls when the page changes, but not when a counter makes a tab wider: the user may be looking through the tabs.
  useAnimatedReaction(
    () => {
      const isLaidOut = viewWidth.value > 0 && getActivePlace(widths.value, pageProgress.value) !== null;
      return isLaidOut ? [pageProgress.value, viewWidth.value] : null;
    },
    (now, before) => {
      // Each run builds a new array, so the entries are compared one by one; a run caused only by
      // a changed tab width ends here.
      if (!now || (now[0] === before?.[0] && now[1] === before?.[1])) return;
      const place = getActivePlace(widths.value, pageProgress.value);
      if (place) scrollTo(strip, getCentredOffset(place, widths.value, viewWidth.value), 0, false);
    },
  );

  if (tabs.length === 0) {
    // Once the folders are loaded and there are none, nothing is drawn.
    return isPending && <View style={[styles.bar, { backgroundColor: theme.tabBarColor }]} />;
  }
  return (
    <View {...TAB_KEYS} style={[styles.bar, { backgroundColor: theme.tabBarColor }]}>
      <Animated.ScrollView
        ref={strip}
        horizontal
        accessibilityRole="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.strip}
        onLayout={({ nativeEvent }) => {
          // Also sets off the reaction above, which centres the active tab again after a change of
          // width.
          viewWidth.value = nativeEvent.layout.width;
        }}
        onContentSizeChange={(width) => onRoomLeft(width - viewWidth.value)}
        onScroll={({ nativeEvent: { contentOffset, layoutMeasurement, contentSize } }) =>
          onRoomLeft(contentSize.width - layoutMeasurement.width - contentOffset.x)
        }
        scrollEventThrottle={16}
      >
        <Animated.View style={[styles.marker, { backgroundColor: theme.activeTabColor }, marker]} />
        {tabs.map(({ id, title, unseen }, index) => (
          <MailboxTabItem
            key={id}
            id={id}
            index={index}
            tabCount={folders.length}
            title={title}
            unseen={unseen}
            isActive={index === activeIndex}
            isNear={Math.abs(index - activeIndex) <= 1}
            theme={theme}
            onPress={onTabPress}
            onLayout={onTabLayout}
          />
        ))}
      </Animated.ScrollView>
    </View>
  );
});

/**
 * The mark is 40 - 2 * 3 = 34 high, so its radius of 20 - 3 = 17 gives it round ends.
 */
const styles = StyleSheet.create({
  bar: { width: '100%', height: TAB_BAR_HEIGHT, borderRadius: TAB_BAR_HEIGHT / 2, overflow: 'hidden' },
  strip: { paddingHorizontal: STRIP_INSET },
  marker: {
    position: 'absolute',
    left: 0,
    top: STRIP_INSET,
    bottom: STRIP_INSET,
    borderRadius: TAB_BAR_HEIGHT / 2 - STRIP_INSET,
  },
});

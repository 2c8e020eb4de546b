import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  scrollTo,
  useAnimatedReaction,
  useAnimatedRef,
  useAnimatedStyle,
  useSharedValue,
} from 'react-native-reanimated';
import { getFolderConfig } from '../../folders/folderModel';
import { getLinkedProgress } from '../pager/linkedProgress';
import type { MailboxTabBarProps } from '../types';
import { MailboxTabItem } from './MailboxTabItem';
import { getActivePlace, getCentredOffset } from './tabMotion';
import { useTabWidths } from './useTabWidths';

export const TAB_BAR_HEIGHT = 40;
const INSET = 3;

/** The folders above their pages. What marks the active tab moves with the pages, on the animation thread. */
export const MailboxTabBar = memo(function MailboxTabBar({
  tabs,
  activeMailboxId,
  disabled = false,
  linkId,
  onTabPress,
  theme,
  style,
}: MailboxTabBarProps) {
  const progress = getLinkedProgress(linkId);
  const { widths, onTabLayout } = useTabWidths(tabs);
  const strip = useAnimatedRef<Animated.ScrollView>();
  const stripWidth = useSharedValue(0);
  const viewWidth = useSharedValue(0);

  const marker = useAnimatedStyle(() => {
    const place = getActivePlace(widths.value, progress.value);
    return place
      ? { opacity: 1, width: place.width, transform: [{ translateX: place.x + INSET }] }
      : { opacity: 0, width: 0, transform: [{ translateX: 0 }] };
  });
  useAnimatedReaction(
    () => {
      const place = getActivePlace(widths.value, progress.value);
      return place && viewWidth.value > 0 ? getCentredOffset(place, stripWidth.value, viewWidth.value) : null;
    },
    (offset, before) => {
      if (offset !== null && offset !== before) scrollTo(strip, offset, 0, false);
    },
  );

  if (tabs.length === 0) return <View style={[styles.bar, style]} />;
  return (
    <View style={[styles.bar, { backgroundColor: theme.tabBarColor }, style]}>
      <Animated.ScrollView
        ref={strip}
        horizontal
        accessibilityRole="tablist"
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.strip}
        onLayout={({ nativeEvent }) => {
          viewWidth.value = nativeEvent.layout.width;
        }}
        onContentSizeChange={(width) => {
          stripWidth.value = width;
        }}
      >
        <Animated.View style={[styles.marker, { backgroundColor: theme.activeTabColor }, marker]} />
        {tabs.map(({ id, title, unseen }, index) => (
          <MailboxTabItem
            key={id}
            id={id}
            index={index}
            title={title}
            unseen={getFolderConfig(title).showsUnreadBadge ? unseen : 0}
            isActive={id === activeMailboxId}
            isDisabled={disabled}
            progress={progress}
            theme={theme}
            onPress={onTabPress}
            onLayout={onTabLayout}
          />
        ))}
      </Animated.ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  bar: { width: '100%', height: TAB_BAR_HEIGHT, borderRadius: TAB_BAR_HEIGHT / 2, overflow: 'hidden' },
  strip: { paddingHorizontal: INSET },
  marker: {
    position: 'absolute',
    left: 0,
    top: INSET,
    bottom: INSET,
    borderRadius: TAB_BAR_HEIGHT / 2 - INSET,
  },
});

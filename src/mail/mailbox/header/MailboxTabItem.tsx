/*
 * Draws one tab: a title, and a badge when there is unread mail. The title has two forms: near the
 * active tab its colour is computed from the page progress on the animation thread, elsewhere it
 * has the plain inactive colour. Presses and layouts go back to the bar together with the tab's
 * id, so that one pair of functions serves all tabs.
 */
import { memo } from 'react';
import { type LayoutChangeEvent, Pressable, StyleSheet, View } from 'react-native';
import Animated, { interpolateColor, useAnimatedStyle } from 'react-native-reanimated';
import { getTabKeys } from '@/platform/listKeys';
import { Typography } from '@/ui/typography';
import { usePageProgress } from '../pager/usePageProgress';
import type { MailboxTabBarTheme } from './useTabBarTheme';

const AnimatedTypography = Animated.createAnimatedComponent(Typography);

interface MailboxTabItemProps {
  id: string;
  index: number;
  /** Counts the tabs that aren't drawn, too. */
  tabCount: number;
  title: string;
  /** Unread messages; 0 shows no badge. */
  unseen: number;
  /**
   * Sets the accessibility state and the keys, but not the colour, which follows the page
   * progress.
   */
  isActive: boolean;
  /** The active tab or one beside it. The colour of its title follows the moving pages. */
  isNear: boolean;
  theme: MailboxTabBarTheme;
  onPress: (id: string) => void;
  onLayout: (id: string, event: LayoutChangeEvent) => void;
}

export const MailboxTabItem = memo(function MailboxTabItem({
  id,
  index,
  tabCount,
  title,
  unseen,
  isActive,
  isNear,
  theme,
  onPress,
  onLayout,
}: MailboxTabItemProps) {
  return (
    <Pressable
      {...getTabKeys(isActive, index, tabCount)}
      accessibilityRole="tab"
      accessibilityLabel={unseen > 0 ? `${title}, ${unseen} unread` : title}
      aria-selected={isActive}
      hitSlop={{ top: 4, bottom: 4 }}
      onPress={() => onPress(id)}
      onLayout={(event) => onLayout(id, event)}
      style={styles.tab}
    >
      {isNear ? (
        <FollowingTitle index={index} title={title} theme={theme} />
      ) : (
        <Typography weight="500" numberOfLines={1} color={theme.inactiveTextColor} style={styles.title}>
          {title}
        </Typography>
      )}
      {unseen > 0 && (
        <View style={[styles.badge, { backgroundColor: theme.badgeColor }]}>
          <Typography variant="caption" weight="500" color={theme.badgeTextColor}>
            {unseen}
          </Typography>
        </View>
      )}
    </Pressable>
  );
});

/**
 * A component of its own because a hook can't be called conditionally: tabs further away then run
 * no animated style.
 */
function FollowingTitle({ index, title, theme }: Pick<MailboxTabItemProps, 'index' | 'title' | 'theme'>) {
  const { activeTextColor, inactiveTextColor } = theme;
  const pageProgress = usePageProgress();
  const ink = useAnimatedStyle(() => {
    // At progress 1.25 the distance is 0.25 for tab 1 and 0.75 for tab 2; for tab 3 it is 1.75,
    // cut to 1, the full inactive colour.
    const distance = Math.min(1, Math.abs(pageProgress.value - index));
    return { color: interpolateColor(distance, [0, 1], [activeTextColor, inactiveTextColor]) };
  });
  return (
    <AnimatedTypography weight="500" numberOfLines={1} style={[styles.title, ink]}>
      {title}
    </AnimatedTypography>
  );
}

/**
 * Both forms of the title share one style and weight, so that a tab keeps its width when it
 * changes from one to the other.
 */
const styles = StyleSheet.create({
  tab: { height: '100%', flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 14 },
  title: { fontSize: 15, lineHeight: 20 },
  badge: { minWidth: 20, borderRadius: 10, paddingHorizontal: 6, paddingVertical: 1, alignItems: 'center' },
});

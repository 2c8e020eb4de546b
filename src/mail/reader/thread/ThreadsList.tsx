import { memo, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { getMessageKey } from '@/mail/lists/messageList';
import type { MessageRow } from '@/mail/records';
import { GlassControl } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ThreadItem } from './ThreadItem';
import type { ThreadRowHandlers } from './types';

interface RowPlace {
  /** Distance from the top of the list. */
  y: number;
  height: number;
}

export interface ThreadsListProps extends ThreadRowHandlers {
  /** In the order of the screen, without the open message. */
  threads: readonly MessageRow[];
  /** At first only the first and the last row are shown. */
  collapsedByDefault?: boolean;
  /** Each new number shows the hidden rows. */
  expandRequest?: number;
  /** The last row reaches down to the end of the screen, which lies this much below the tab bar's upper edge. */
  attachedLastItemBottomFillHeight?: number;
  onThreadLayout: (row: MessageRow, place: RowPlace) => void;
}

/**
 * The other messages of a thread. The handlers should stay the same functions: when one changes, all rows render again.
 */
export const ThreadsList = memo(function ThreadsList({
  threads,
  collapsedByDefault = false,
  expandRequest = 0,
  attachedLastItemBottomFillHeight,
  onThreadLayout,
  ...handlers
}: ThreadsListProps) {
  const [isCollapsed, setCollapsed] = useState(collapsedByDefault);
  const [asked, setAsked] = useState({ collapsedByDefault, expandRequest });
  if (asked.collapsedByDefault !== collapsedByDefault || asked.expandRequest !== expandRequest) {
    setAsked({ collapsedByDefault, expandRequest });
    setCollapsed(asked.expandRequest === expandRequest ? collapsedByDefault : false);
  }

  const hiddenCount = isCollapsed ? threads.length - 2 : 0;
  const shown = hiddenCount > 0 ? [threads[0]!, threads.at(-1)!] : threads;
  return shown.map((row, place) => {
    const isLast = place === shown.length - 1;
    const fill = isLast ? attachedLastItemBottomFillHeight : undefined;
    return (
      <View
        key={getMessageKey(row.mailbox, row.id)}
        onLayout={({ nativeEvent: { layout } }: LayoutChangeEvent) =>
          onThreadLayout(row, { y: layout.y, height: layout.height })
        }
        style={[fill === undefined && styles.gap, place === 0 && hiddenCount > 0 && styles.above]}
      >
        <ThreadItem {...handlers} message={row} bottomFill={fill} />
        {place === 0 && hiddenCount > 0 && (
          <ShowMore count={hiddenCount} onPress={() => setCollapsed(false)} />
        )}
      </View>
    );
  });
});

/** The button that shows the hidden rows. It stands in their place. */
function ShowMore({ count, onPress }: { count: number; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <View style={styles.more}>
      <GlassControl
        accessibilityLabel={`Show ${count} more messages`}
        hitSlop={5}
        padding={0}
        onPress={onPress}
        style={styles.moreButton}
      >
        <Typography weight="500" color={colors.textSecondary} style={styles.moreText}>
          {`Show ${count} more`}
        </Typography>
        <Glyph name="chevron-down" size={16} color={colors.iconSecondary} />
      </GlassControl>
    </View>
  );
}

const MORE_HEIGHT = 34;

const styles = StyleSheet.create({
  gap: { paddingBottom: 4 },
  above: { zIndex: 1 },
  more: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: -MORE_HEIGHT / 2,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  moreButton: {
    height: MORE_HEIGHT,
    borderRadius: MORE_HEIGHT / 2,
    flexDirection: 'row',
    gap: 4,
    paddingLeft: 14,
    paddingRight: 10,
  },
  moreText: { fontSize: 15, lineHeight: 18 },
});

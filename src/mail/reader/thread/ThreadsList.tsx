import { memo, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import type { MessageRow } from '@/mail/records';
import { GlassControl } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getMessageKey } from '../../lists/messageList';
import { ThreadItem } from './ThreadItem';
import type { ThreadRowHandlers } from './types';

interface RowPlace {
  /** Within the list. */
  y: number;
  height: number;
}

export interface ThreadsListProps extends ThreadRowHandlers {
  /** In the order in which they are shown, without the message that the screen shows in full. */
  threads: readonly MessageRow[];
  /** Only the first and the last row show at first. */
  collapsedByDefault?: boolean;
  /** Each new number shows all rows. */
  expandRequest?: number;
  /** The last row reaches down to the tab bar, and further by this. */
  attachedLastItemBottomFillHeight?: number;
  onThreadLayout: (row: MessageRow, place: RowPlace) => void;
}

/** The other messages of a thread. All handlers should stay the same: a row is drawn again when one of them changes. */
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

/** Lies over the gap in which the hidden rows would stand. */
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

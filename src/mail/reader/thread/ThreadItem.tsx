import { memo, useEffect, useMemo, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { MessageRow } from '@/mail/records';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { useTheme } from '@/ui/theme';
import { FoldedMessage } from './FoldedMessage';
import type { ThreadRow, ThreadRowHandlers } from './types';
import { UnfoldedMessage } from './UnfoldedMessage';
import { useFolding } from './useFolding';
import { useThreadSelection } from './useThreadSelection';

interface ThreadItemProps extends ThreadRowHandlers {
  message: MessageRow;
  /** The card reaches down to the end of the screen, which lies this much below the tab bar's upper edge. */
  bottomFill?: number;
}

/** One message of the thread. A tap unfolds it from a single row to the whole message. */
export const ThreadItem = memo(function ThreadItem({ message, bottomFill, ...handlers }: ThreadItemProps) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const row = useMemo<ThreadRow>(() => ({ ...message, isThread: true }), [message]);
  const { state, full, unfold, fold } = useFolding(row, handlers.onThreadCollapse);
  const selection = useThreadSelection(row);
  const isUnfolded = state === 'unfolded' && full !== undefined;
  /** The text's last height. When the message is unfolded again, its text gets this height at once. */
  const textHeight = useRef<number>(null);

  /** The pressed button disappears when the message folds or unfolds, so the focus moves to the card. */
  const card = useRef<View>(null);
  const wasUnfolded = useRef(isUnfolded);
  useEffect(() => {
    if (wasUnfolded.current !== isUnfolded) beginReadingAt(card.current);
    wasUnfolded.current = isUnfolded;
  }, [isUnfolded]);

  const press = {
    onPress: selection.isSelecting ? selection.toggle : isUnfolded ? fold : unfold,
    onPressIn: () => {
      if (!selection.isSelecting) handlers.onPressIn(row);
    },
    onLongPress: selection.toggle,
  };
  const isAttached = bottomFill !== undefined;
  return (
    <View
      ref={card}
      style={[
        styles.card,
        { backgroundColor: colors.bgSurface },
        isAttached && isUnfolded && { minHeight: Math.max(420, height - 250) + bottomFill },
        isAttached && !isUnfolded && { marginBottom: bottomFill },
        state === 'preparing' && styles.preparing,
      ]}
    >
      {isUnfolded ? (
        <UnfoldedMessage
          {...handlers}
          row={row}
          message={full}
          textHeight={textHeight}
          press={press}
          selection={selection}
        />
      ) : (
        <FoldedMessage
          row={row}
          full={full}
          press={press}
          selection={selection}
          onStarPress={handlers.onStarPress}
        />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  card: { borderRadius: 24, overflow: 'hidden' },
  preparing: { opacity: 0.72 },
});

import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useContentWidth } from '../hooks';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { ToastActionButton, ToastButtons, ToastCard, ToastCloseButton, ToastMessage } from './ToastCard';
import { ToastSign } from './toastContents';
import type { UndoToastProps } from './undo';

/** In a narrower window the icon is left out: with two actions the last button would not fit into the card. */
const ROOM_FOR_ALL = 350;

export function UndoToastContent({
  title,
  initialSeconds,
  showTimer,
  isCounting,
  onUndo,
  onView,
  onDismiss,
}: UndoToastProps) {
  const { colors } = useTheme();
  const hasRoom = useContentWidth() >= ROOM_FOR_ALL;
  const isTimerShown = useSyncExternalStore(isCounting.listen, isCounting.get) && showTimer;
  const [seconds, setSeconds] = useState(initialSeconds);
  useEffect(() => {
    if (!isTimerShown) return;
    const timer = setInterval(() => setSeconds((left) => Math.max(0, left - 1)), 1000);
    return () => clearInterval(timer);
  }, [isTimerShown]);

  return (
    <ToastCard>
      {(hasRoom || !onView) && <ToastSign sign="positive" />}
      <ToastMessage>{title}</ToastMessage>
      <ToastButtons>
        {showTimer && (
          // Its space is kept from the start, so that the text beside it doesn't move. Hidden from screen readers, which
          // would announce every second.
          <View aria-hidden style={!isTimerShown && styles.hidden}>
            <Typography weight="500" color={colors.textTertiary} style={styles.seconds}>
              {`${seconds} sec`}
            </Typography>
          </View>
        )}
        <ToastActionButton label="Undo" onPress={onUndo} />
        {onView && <ToastActionButton label="View" onPress={onView} />}
        <ToastCloseButton onPress={onDismiss} />
      </ToastButtons>
    </ToastCard>
  );
}

const styles = StyleSheet.create({
  hidden: { opacity: 0 },
  seconds: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
});

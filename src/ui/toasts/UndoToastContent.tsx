import { useEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ToastActionButton, ToastButtons, ToastCard, ToastCloseButton, ToastMessage } from './ToastCard';
import { ToastSign } from './toastContents';
import type { UndoToastProps } from './undo';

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
  const isTimerShown = useSyncExternalStore(isCounting.listen, isCounting.get) && showTimer;
  const [seconds, setSeconds] = useState(initialSeconds);
  useEffect(() => {
    if (!isTimerShown) return;
    const timer = setInterval(() => setSeconds((left) => Math.max(0, left - 1)), 1000);
    return () => clearInterval(timer);
  }, [isTimerShown]);

  return (
    <ToastCard>
      <ToastSign sign="positive" />
      <ToastMessage>{title}</ToastMessage>
      <ToastButtons>
        {isTimerShown && (
          // Screen readers would read out every second.
          <View aria-hidden>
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
  seconds: { fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
});

/*
 * Shows a message with a moving sign while something is in progress, on the common toast card and
 * with a close button. The caller decides when the toast goes away.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { turning } from '../controls';
import { Glyph } from '../icons';
import { useTheme } from '../theme';
import { ToastCard, ToastCloseButton, ToastMessage } from './ToastCard';

export type ProcessingToastIcon = 'voice-recorder' | 'text-to-voice' | 'spinner';

interface ProcessingToastProps {
  message: string;
  iconType?: ProcessingToastIcon;
  onClose: () => void;
}

export function ProcessingToast({ message, iconType, onClose }: ProcessingToastProps) {
  const { colors } = useTheme();
  // Only "spinner" uses the platform's indicator. "text-to-voice" turns the rays, and
  // "voice-recorder" or no icon type turns the ring. The sign is hidden from screen readers, so
  // they get just the message.
  return (
    <ToastCard>
      <View aria-hidden style={styles.sign}>
        {iconType === 'spinner' ? (
          <ActivityIndicator size="small" color={colors.iconPrimary} />
        ) : (
          <Animated.View style={TURNING}>
            <Glyph name={iconType === 'text-to-voice' ? 'loading-rays' : 'loading-ring'} size={20} />
          </Animated.View>
        )}
      </View>
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

/**
 * Created once for all these toasts. It may stand below the component, which reads it only when it
 * renders.
 */
const TURNING = turning(1000);

const styles = StyleSheet.create({
  // As wide as the icons of other toasts, so that all texts begin at the same place.
  sign: { width: 24, alignItems: 'center' },
});

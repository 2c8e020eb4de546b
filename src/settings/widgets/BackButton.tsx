/*
 * Draws a square back control, BACK_BUTTON_SIZE on each side, and leaves it to the caller what
 * going back means.
 */
import { StyleSheet } from 'react-native';
import { GlassControl } from '@/ui/glass';
import { Icon } from '@/ui/icons';

export const BACK_BUTTON_SIZE = 44;

/**
 * The caller's function is called without arguments, so it never receives the press event.
 */
export function BackButton({ onPress }: { onPress: () => void }) {
  return (
    <GlassControl accessibilityLabel="Back" onPress={() => onPress()} padding={0} style={styles.button}>
      <Icon name="back" />
    </GlassControl>
  );
}

const styles = StyleSheet.create({
  button: { width: BACK_BUTTON_SIZE, height: BACK_BUTTON_SIZE },
});

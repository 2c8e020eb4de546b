/*
 * Draws a small round dot in one of two colours, with a label for screen readers, since the colour
 * alone tells them nothing.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';

/** Whether an address receives mail. */
export function StatusDot({ isActive }: { isActive: boolean }) {
  const { colors } = useTheme();
  return (
    <View
      accessibilityLabel={isActive ? 'Active' : 'Inactive'}
      accessibilityRole="image"
      style={[styles.dot, { backgroundColor: isActive ? colors.staticNeon : colors.iconInactive }]}
    />
  );
}

const styles = StyleSheet.create({ dot: { width: 8, height: 8, borderRadius: 4 } });

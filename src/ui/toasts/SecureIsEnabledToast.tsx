/*
 * Draws a bar with a shield, a message and a close button over a gradient, without the common
 * toast card. Its static colours are passed explicitly, including the one for the close button,
 * which would otherwise use the theme's secondary icon colour.
 */
import { StyleSheet, View } from 'react-native';
import { DIAGONAL, SafeLinearGradient } from '../controls';
import { Glyph } from '../icons';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { ToastCloseButton } from './ToastCard';

export function SecureIsEnabledToast({ message, onClose }: { message: string; onClose: () => void }) {
  const { colors } = useTheme();
  // The gradient comes first, so the shield, text and button are painted above it.
  return (
    <View style={[styles.bar, { backgroundColor: colors.staticBlack }]}>
      <SafeLinearGradient
        colors={[colors.staticBlack, colors.staticViolet]}
        {...DIAGONAL}
        style={styles.gradient}
      />
      <Glyph name="shield-check" color={colors.staticNeon} />
      <Typography color={colors.staticWhite80}>{message}</Typography>
      <ToastCloseButton onPress={onClose} color={colors.staticWhite} />
    </View>
  );
}

/**
 * `overflow` cuts the gradient at the rounded corners. The gradient is positioned absolutely, so
 * it takes no space in the row, and it lets touches through.
 */
const styles = StyleSheet.create({
  bar: {
    height: 56,
    borderRadius: 8,
    elevation: 10,
    alignSelf: 'center',
    overflow: 'hidden',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  gradient: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});

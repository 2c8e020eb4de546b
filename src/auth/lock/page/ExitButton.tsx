/*
 * Draws an icon button that hands its press straight to the caller. It neither confirms nor logs
 * out itself; `PinLayer` passes a function that asks for confirmation.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

/** Lets a user who can't unlock the application log out. */
export function ExitButton({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable accessibilityLabel="Log out" onPress={onPress} style={styles.exit}>
      <Glyph name="exit" size={24} color={colors.iconPrimary} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  exit: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});

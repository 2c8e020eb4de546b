import { Pressable, StyleSheet } from 'react-native';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

/** The way out for whoever can't unlock. */
export function ExitButton({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="Log out"
      onPress={onPress}
      style={({ pressed }) => [styles.exit, pressed && styles.pressed]}
    >
      <Glyph name="exit" size={24} color={colors.iconPrimary} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  exit: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
});

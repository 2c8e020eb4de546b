/*
 * Puts a title into a `GlassControl` and uses the same title as its accessibility label.
 */
import { StyleSheet } from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { GlassControl } from './GlassControl';
import { GLASS_BUTTON_SIZE } from './GlassIconButton';

interface GlassTextButtonProps {
  title: string;
  /**
   * Called without the press event, which the arrow function below drops.
   */
  onPress: () => void;
  /**
   * Stops presses and greys the title. The glass around it keeps its look.
   */
  disabled?: boolean;
}

/** The text button at the end of a header, such as "Edit" or "Save". */
export function GlassTextButton({ title, onPress, disabled = false }: GlassTextButtonProps) {
  const { colors } = useTheme();
  return (
    <GlassControl
      accessibilityLabel={title}
      disabled={disabled}
      onPress={() => onPress()}
      padding={0}
      style={styles.button}
    >
      <Typography color={disabled ? colors.textTertiary : undefined} numberOfLines={1} weight="500">
        {title}
      </Typography>
    </GlassControl>
  );
}

/**
 * The width is only a minimum: a short title still gets 44 points, and a longer one widens the
 * button.
 */
const styles = StyleSheet.create({
  button: { height: GLASS_BUTTON_SIZE, minWidth: GLASS_BUTTON_SIZE, paddingHorizontal: 16 },
});

/*
 * Shows small reply and forward icons in the theme's tertiary text colour, or nothing if neither
 * flag is set. The drawings are hidden from screen readers, so the surrounding view carries one
 * label for both.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '../theme';
import { Icon } from './Icon';

interface ReplyStateIconsProps {
  answered?: boolean;
  forwarded?: boolean;
  size?: number;
}

/** The icons of a message that was answered or forwarded. */
export function ReplyStateIcons({ answered, forwarded, size = 12 }: ReplyStateIconsProps) {
  const { colors } = useTheme();
  // Has to stay below `useTheme`, since React needs the same hooks in each render.
  if (!answered && !forwarded) return null;

  // Without the filter an unset flag would be read out: `answered` false with `forwarded` true
  // would give "false, Forwarded".
  const label = [answered && 'Replied', forwarded && 'Forwarded'].filter(Boolean).join(', ');
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      testID="reply-state-icons"
      style={styles.row}
    >
      {answered && <Icon name="reply" size={size} color={colors.textTertiary} />}
      {forwarded && <Icon name="forward" size={size} color={colors.textTertiary} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 2, marginRight: 4 },
});

/*
 * Shows a one-line label in a pill whose tone sets the background and text colours together. The
 * caller supplies the text, so the tone carries no wording of its own.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface StatusBadgeProps {
  label: string;
  tone: 'success' | 'warning' | 'danger' | 'neutral';
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function StatusBadge({ label, tone, style, testID }: StatusBadgeProps) {
  const { colors } = useTheme();
  // Each pair holds the background first and the text colour second; the destructuring below
  // relies on that order.
  const looks = {
    success: [colors.statusSuccessBg, colors.statusSuccess],
    warning: [colors.statusAttentionBg, colors.statusAttention],
    danger: [colors.statusErrorBg, colors.statusError],
    neutral: [colors.bgSurfaceHovered, colors.textSecondary],
  };
  const [backgroundColor, color] = looks[tone];
  return (
    <View style={[styles.pill, { backgroundColor }, style]} testID={testID}>
      <Typography color={color} numberOfLines={1} variant="caption" weight="500">
        {label}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: { borderRadius: 8, paddingHorizontal: 8, paddingVertical: 2 },
});

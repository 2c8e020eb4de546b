/*
 * Draws a card with a coloured dot beside an optional title, a message and, on request, the
 * `BillingHandoff`. The tone changes only the colour of the dot; the card and its texts look the
 * same for all three tones.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { BillingHandoff } from './BillingHandoff';

interface NeutralNoticeProps {
  title?: string;
  message: string;
  tone?: 'neutral' | 'warning' | 'danger';
  withBillingHandoff?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function NeutralNotice({
  title,
  message,
  tone = 'neutral',
  withBillingHandoff = false,
  style,
  testID,
}: NeutralNoticeProps) {
  const { colors } = useTheme();
  const dots = {
    neutral: colors.textTertiary,
    warning: colors.statusAttention,
    danger: colors.statusErrorMessage,
  };
  // `style` comes last, so a caller can override the card's own look, its background included.
  return (
    <View
      accessibilityRole="summary"
      style={[styles.card, { backgroundColor: colors.bgSurface }, style]}
      testID={testID}
    >
      <View style={[styles.dot, { backgroundColor: dots[tone] }]} />
      <View style={styles.texts}>
        {title && <Typography weight="600">{title}</Typography>}
        <Typography color={colors.textSecondary}>{message}</Typography>
        {withBillingHandoff && <BillingHandoff />}
      </View>
    </View>
  );
}

/**
 * The dot's centre lies 12 below the card's padding: a margin of 8 plus half its height of 8.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 12, padding: 16, borderRadius: 20 },
  // Centred on the first line of text.
  dot: { width: 8, height: 8, marginTop: 8, borderRadius: 4 },
  texts: { flex: 1, gap: 4 },
});

/*
 * Draws a small heading that is marked as a header for screen readers. The capitals come from the
 * style, so callers pass the title in normal case.
 */
import { StyleSheet } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function SectionTitle({ title }: { title: string }) {
  const { colors } = useTheme();
  return (
    <Typography
      accessibilityRole="header"
      variant="caption"
      weight="500"
      color={colors.textTertiary}
      style={styles.title}
    >
      {title}
    </Typography>
  );
}

const styles = StyleSheet.create({
  title: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 8,
    letterSpacing: 0.4,
    textTransform: 'uppercase',
  },
});

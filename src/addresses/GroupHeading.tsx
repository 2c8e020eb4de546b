/*
 * Shows a title with a quieter line of text below it; the title has the header role, so that
 * screen readers can announce it as a heading.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** Heads the rows that follow it in the same group. */
export function GroupHeading({ title, text }: { title: string; text: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.heading}>
      <Typography accessibilityRole="header" weight="600">
        {title}
      </Typography>
      <Typography color={colors.textTertiary} variant="body2">
        {text}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({ heading: { paddingHorizontal: 16, paddingVertical: 12 } });

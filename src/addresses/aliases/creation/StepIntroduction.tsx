/*
 * Shows a title, which screen readers announce as a heading, and below it an optional text in the
 * secondary colour; without a text only the title is rendered.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** The heading above the fields of a sheet. */
export function StepIntroduction({ title, text }: { title: string; text?: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.introduction}>
      <Typography accessibilityRole="header" font="secondary" variant="h3" weight="700">
        {title}
      </Typography>
      {text && (
        <Typography color={colors.textSecondary} variant="description">
          {text}
        </Typography>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ introduction: { gap: 4 } });

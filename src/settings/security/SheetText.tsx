import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface SheetTextProps {
  title: string;
  texts: readonly string[];
  children: ReactNode;
}

/** What the sheets of the set-up have in common: a title, what to do, and the way on. */
export function SheetText({ title, texts, children }: SheetTextProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.content}>
      <Typography accessibilityRole="header" variant="h3" font="secondary" weight="700">
        {title}
      </Typography>
      {texts.map((text) => (
        <Typography key={text} variant="description" color={colors.textSecondary}>
          {text}
        </Typography>
      ))}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 8 },
});

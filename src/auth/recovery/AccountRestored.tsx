/*
 * Shows the message that ends a recovery: a check mark, a heading and a text. The caller chooses
 * the size of the heading and may replace the text, and it has to supply any button itself.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography, type TypographyVariant } from '@/ui/typography';

interface AccountRestoredProps {
  titleVariant: TypographyVariant;
  description?: string;
}

export function AccountRestored({
  titleVariant,
  description = 'Your account recovery is complete. You can now access your account using your new credentials.',
}: AccountRestoredProps) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  // The empty list runs this once, after the first render, when the ref already holds the heading.
  // React takes whatever beginReadingAt returns as the cleanup for unmounting.
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <View style={styles.message}>
      <Glyph name="check-circle" size={56} color={colors.statusSnackbarSuccess} />
      <Typography
        ref={heading}
        accessibilityRole="header"
        variant={titleVariant}
        font="secondary"
        weight="700"
        align="center"
      >
        Account restored
      </Typography>
      <Typography variant="description" align="center" color={colors.textSecondary}>
        {description}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({ message: { alignItems: 'center', gap: 12, paddingVertical: 24 } });

/*
 * Shows that the account is restored, with a button that calls onDone. It keeps no state, and what
 * happens next is up to the caller.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function InternalSuccessStep({ onDone }: { onDone: () => void }) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  // Runs once after the first render, because the ref is null until the heading is mounted. A
  // later render doesn't call it again, so reading isn't sent back to the heading while the user
  // is on the button.
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <>
      <View style={styles.message}>
        <Glyph name="check-circle" size={56} color={colors.statusSnackbarSuccess} />
        <Typography
          ref={heading}
          accessibilityRole="header"
          variant="h3"
          font="secondary"
          weight="700"
          align="center"
        >
          Account restored
        </Typography>
        <Typography variant="description" align="center" color={colors.textSecondary}>
          Your account recovery is complete. You can now access your account using your new credentials.
        </Typography>
      </View>
      <Button title="Done" fullWidth onPress={onDone} />
    </>
  );
}

const styles = StyleSheet.create({ message: { alignItems: 'center', gap: 12, paddingVertical: 24 } });

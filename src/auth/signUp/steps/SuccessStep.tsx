/*
 * Closes the sign-up with a welcome message and one button, which leaves the actual sign-in to the
 * parent's `onSignIn`. The symbol is hidden from screen readers, so they meet the heading first.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, type Text } from 'react-native';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EndPage } from '../../wizard/EndPage';

export function SuccessStep({ onSignIn }: { onSignIn: () => void }) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  // Runs after mounting, when the ref already holds the heading, and only once, so later renders
  // don't pull the reading position back. What `beginReadingAt` returns serves as the effect's
  // cleanup.
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <EndPage footer={<Button title="Sign in Now" fullWidth onPress={onSignIn} />}>
      <Typography aria-hidden style={styles.symbol}>
        🥳
      </Typography>
      <Typography
        ref={heading}
        accessibilityRole="header"
        variant="h2"
        font="secondary"
        weight="700"
        align="center"
        style={styles.title}
      >
        Welcome to Vorlix Mail!
      </Typography>
      <Typography align="center" color={colors.textSecondary}>
        {'Your registration is now complete,\naccount has been successfully created'}
      </Typography>
    </EndPage>
  );
}

const styles = StyleSheet.create({
  symbol: { fontSize: 72, lineHeight: 88 },
  title: { lineHeight: 32 },
});

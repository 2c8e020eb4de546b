import { useEffect, useRef } from 'react';
import { StyleSheet, type Text, View } from 'react-native';
import { beginReadingAt } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function SuccessStep({ onSignIn }: { onSignIn: () => void }) {
  const { colors } = useTheme();
  const heading = useRef<Text>(null);
  useEffect(() => beginReadingAt(heading.current), []);
  return (
    <View style={styles.page}>
      <View style={styles.message}>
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
      </View>
      <Button title="Sign in Now" fullWidth onPress={onSignIn} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  message: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  symbol: { fontSize: 72, lineHeight: 88 },
  title: { lineHeight: 32 },
});

/*
 * Draws the page that replaces the screens after a crash: an apology in the middle and a button
 * that calls back into the boundary. It keeps no state, so leaving the page depends wholly on that
 * callback.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface ErrorFallbackProps {
  /** Not shown, because it would not help the user. */
  error: unknown;
  resetErrorBoundary: () => void;
}

export function ErrorFallback({ resetErrorBoundary }: ErrorFallbackProps) {
  const { colors } = useTheme();
  // Throws without a safe area provider above, so the boundary must stand inside one.
  const insets = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.page,
        {
          backgroundColor: colors.bgApp,
          paddingTop: insets.top + 16,
          paddingRight: insets.right + 16,
          paddingBottom: insets.bottom + 16,
          paddingLeft: insets.left + 16,
        },
      ]}
    >
      <View accessibilityRole="alert" style={styles.apology}>
        <Typography align="center" variant="h1" weight="700">
          Something went wrong
        </Typography>
        <Typography align="center" color={colors.textSecondary}>
          The app ran into an unexpected error. You can try again — your data is safe.
        </Typography>
      </View>
      <Button fullWidth onPress={resetErrorBoundary} title="Try again" />
    </View>
  );
}

/**
 * The apology takes the height that the button leaves, which keeps the button at the bottom.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  apology: { flex: 1, justifyContent: 'center', gap: 12 },
});

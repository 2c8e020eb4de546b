/*
 * Fills the place of the editor's page with a message and fixed advice, whatever the error was;
 * `ComposerEditor` renders it instead of the page and also hides the quote button then.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * The alert role lets a screen reader announce the text when it appears.
 */
export function EditorError({ message }: { message: string }) {
  const { colors } = useTheme();
  return (
    <View
      accessibilityRole="alert"
      style={[styles.box, { borderColor: colors.statusError, backgroundColor: colors.statusErrorBg }]}
    >
      <Typography color={colors.statusErrorMessage} style={styles.message}>
        {message}
      </Typography>
      <Typography color={colors.textSecondary} style={styles.advice}>
        Try again with a smaller message or remove excess formatting.
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
    borderWidth: 1,
    borderRadius: 8,
  },
  message: { fontSize: 16, fontWeight: 'bold', textAlign: 'center' },
  advice: { fontSize: 14, textAlign: 'center' },
});

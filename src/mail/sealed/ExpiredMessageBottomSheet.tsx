/*
 * Shows a fixed notice about an expired message with one button that calls `onClose`. The
 * component keeps no state, sends no request and checks no date, so the caller decides when the
 * notice applies and does the closing itself.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** Says that a password message can no longer be opened. */
export function ExpiredMessageBottomSheet({ onClose }: { onClose: () => void }) {
  const { colors } = useTheme();
  // Screen readers skip the hourglass, which is mere decoration, and announce the title as a
  // header.
  return (
    <View style={styles.content}>
      <Typography aria-hidden color={colors.textSecondary} align="center" style={styles.hourglass}>
        ⌛
      </Typography>
      <Typography
        accessibilityRole="header"
        font="secondary"
        weight="700"
        align="center"
        style={styles.title}
      >
        Message is expired
      </Typography>
      <Typography color={colors.textSecondary} align="center" style={styles.text}>
        The sender set expiration date for this message. This date has already passed. You can only contact
        the sender to get the message again.
      </Typography>
      <Button title="Got it!" fullWidth onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 16, gap: 8 },
  hourglass: { fontSize: 56, lineHeight: 72 },
  title: { fontSize: 26, lineHeight: 32 },
  text: { marginBottom: 16 },
});

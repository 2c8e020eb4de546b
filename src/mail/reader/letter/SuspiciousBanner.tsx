/*
 * Draws a fixed warning about scams in the theme's error colours. It takes no props and judges
 * nothing itself: whoever renders it, as Letter does when isSuspicious is set, decides when it
 * appears.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** Stands above a letter whose sender poses as the service. */
export function SuspiciousBanner() {
  const { colors } = useTheme();
  // The alert role tells assistive technology that this is a warning, which the colours alone
  // can't.
  return (
    <View accessibilityRole="alert" style={[styles.banner, { backgroundColor: colors.statusErrorBg }]}>
      <Typography variant="body2" color={colors.statusError}>
        This message appears to be potentially harmful and may have been sent by scammers. For your safety, we
        strongly recommend that you do not click any links or download any attachments. If you weren't
        expecting this email, it's best to delete it.
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { borderRadius: 12, padding: 12, marginBottom: 12 },
});

import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * A warning above a message whose sender pretends to be the service. It is smaller above the other messages of a
 * thread.
 */
export function SuspiciousBanner({ isInThread = false }: { isInThread?: boolean }) {
  const { colors } = useTheme();
  const backgroundColor = isInThread ? colors.statusAttentionBg : colors.statusErrorBg;
  return (
    <View accessibilityRole="alert" style={[styles.banner, { backgroundColor }]}>
      <Typography variant="body2" color={isInThread ? colors.statusAttention : colors.statusError}>
        This message appears to be potentially harmful and may have been sent by scammers. For your safety, we
        strongly recommend that you do not click any links or download any attachments.
        {!isInThread && " If you weren't expecting this email, it's best to delete it."}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: { borderRadius: 12, padding: 12, marginBottom: 12 },
});

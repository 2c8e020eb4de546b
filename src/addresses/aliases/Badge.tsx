/*
 * Draws a short text on a tinted, rounded background; the caller picks the wording and leaves the
 * badge out when there is nothing to say.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** A small label beside an address, such as "Deactivated". */
export function Badge({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.badge, { backgroundColor: colors.aiOptionFalseBg }]}>
      <Typography color={colors.textSecondary} variant="caption">
        {text}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({ badge: { paddingHorizontal: 6, borderRadius: 6 } });

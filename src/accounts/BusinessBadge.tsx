/*
 * Shows a small rounded label with a fixed text. Its colours are read from the theme at each
 * render, while the shape stays in a static style sheet.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** In lists of accounts, marks a member of an organisation. */
export function BusinessBadge() {
  const { colors } = useTheme();
  return (
    <View style={[styles.badge, { backgroundColor: colors.statusSuccessBg }]}>
      <Typography variant="caption" weight="500" color={colors.statusSuccess}>
        Business
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({ badge: { borderRadius: 6, paddingHorizontal: 8, paddingVertical: 2 } });

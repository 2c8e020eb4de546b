/*
 * Draws the pressable row that ends the list of other accounts and hands each press to its caller.
 * Its height comes from ProfileAccountRow, so it matches the account rows above it. The icon sits
 * in a circle of 32 points, made by a radius of half the side.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ACCOUNT_ROW_HEIGHT } from './ProfileAccountRow';

export function ProfileAddAccountRow({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable accessibilityLabel="Add new account" onPress={onPress} style={styles.row}>
      <View style={[styles.box, { backgroundColor: colors.bgSurfaceHovered }]}>
        <Icon name="add-account" size={13} color={colors.textPrimary} />
      </View>
      <Typography>Add new account</Typography>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    height: ACCOUNT_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  box: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
});

import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';

/** Between two rows of a group. It begins where their texts do. */
export function RowDivider({ start = 16 }: { start?: number }) {
  const { colors } = useTheme();
  return (
    <View style={[styles.line, { marginLeft: start, backgroundColor: colors.borderDividerInSettings }]} />
  );
}

const styles = StyleSheet.create({ line: { height: StyleSheet.hairlineWidth } });

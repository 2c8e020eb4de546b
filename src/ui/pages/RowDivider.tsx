import { StyleSheet, View } from 'react-native';
import { useTheme } from '../theme';

/** The line between two rows of a group. It begins where their texts begin. */
export function RowDivider({ start = 16, color }: { start?: number; color?: string }) {
  const { colors } = useTheme();
  const backgroundColor = color ?? colors.borderDividerInSettings;
  return <View style={[styles.line, { marginLeft: start, backgroundColor }]} />;
}

const styles = StyleSheet.create({ line: { height: StyleSheet.hairlineWidth } });

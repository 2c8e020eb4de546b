/*
 * Shows how many rows are selected, with one button that selects or deselects all and another that
 * ends the selection.
 */
import { StyleSheet, View } from 'react-native';
import { GlassControl, GlassIconButton } from '@/ui/glass';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface SelectionBarProps {
  selectedCount: number;
  /** How many rows "Select all" selects. */
  totalCount: number;
  onSelectAll: () => void;
  onCancelSelection: () => void;
}

export function SelectionBar({
  selectedCount,
  totalCount,
  onSelectAll,
  onCancelSelection,
}: SelectionBarProps) {
  const { colors } = useTheme();
  // Both counts must agree, as 3 of 3 do; with no rows, 0 of 0 still reads "Select all". Only the
  // label changes here: the same callback runs in either case, so it has to tell the two apart
  // itself.
  const label = totalCount > 0 && selectedCount === totalCount ? 'Deselect all' : 'Select all';
  return (
    <View style={styles.bar}>
      <View style={styles.controls}>
        <GlassControl accessibilityLabel={label} padding={0} onPress={onSelectAll} style={styles.pill}>
          <Typography weight="500">{label}</Typography>
        </GlassControl>
        <GlassIconButton icon="close" accessibilityLabel="Cancel selection" onPress={onCancelSelection} />
      </View>
      <Typography
        accessibilityLiveRegion="polite"
        weight="700"
        font="secondary"
        color={colors.textTertiary}
        style={styles.count}
      >
        {`Selected  ${selectedCount}`}
      </Typography>
    </View>
  );
}

/**
 * The bar fills the height its parent gives, and the free space goes between the buttons and the
 * count.
 */
const styles = StyleSheet.create({
  bar: { flex: 1, justifyContent: 'space-between', paddingTop: 6 },
  controls: { flexDirection: 'row', justifyContent: 'space-between' },
  pill: { height: 44, paddingHorizontal: 18 },
  count: { fontSize: 30, lineHeight: 41 },
});

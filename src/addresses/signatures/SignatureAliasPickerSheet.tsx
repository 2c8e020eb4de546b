/*
 * Adapts the general `AliasPicker` to signatures. It turns the set of taken aliases into obstacles
 * with a reason, and adds a first row that clears the choice. The remaining props, including the
 * ref and `onApply`, pass through unchanged, so the caller presents the picker and receives the
 * result directly.
 */
import { StyleSheet, View } from 'react-native';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { ChoiceRow } from '../aliases/AliasChoiceRow';
import { AliasPicker, type AliasPickerProps } from '../aliases/AliasPicker';

interface SignatureAliasPickerSheetProps extends Pick<AliasPickerProps, 'ref' | 'aliases' | 'onApply'> {
  /** Aliases that have another signature. */
  disabledAliasIds: ReadonlySet<string>;
}

/** Chooses the addresses that use a signature. */
export function SignatureAliasPickerSheet({ disabledAliasIds, ...picker }: SignatureAliasPickerSheetProps) {
  const { colors } = useTheme();
  // A set of `a` and `b` becomes a map that gives "Already assigned" for both; an empty set blocks
  // nothing. The first row counts as selected exactly when no id is chosen, and pressing it
  // chooses the empty list.
  return (
    <AliasPicker
      {...picker}
      backLabel="Back to signature"
      obstacles={new Map([...disabledAliasIds].map((id) => [id, 'Already assigned']))}
      renderFirstRow={({ ids, choose }) => (
        <ChoiceRow
          isSelected={ids.length === 0}
          leading={
            <View style={[styles.none, { backgroundColor: colors.bgSurfaceHovered }]}>
              <Glyph color={colors.iconSecondary} name="forbidden" size={22} />
            </View>
          }
          onPress={() => choose([])}
          subtitle="Available only for manual selection"
          title="No alias assigned"
        />
      )}
      searchPlaceholder="Assign to alias"
      title="Add Signature"
    />
  );
}

/**
 * The radius is half of the width and height, which makes a circle.
 */
const styles = StyleSheet.create({
  none: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});

/*
 * Draws a bottom sheet with one radio row for each entry of LOCK_TIME_OPTIONS and marks the row
 * that fits the lock time in the store. The component only reads the store: a tap hands the row's
 * value to onSelect, and the owner saves it and closes the sheet through the ref. Once the store
 * holds the new value, the selector renders the sheet again and the mark moves.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { LOCK_TIME_OPTIONS, type LockTimeOption, securitySelectors } from '@/auth/lock';
import { useAppSelector } from '@/store/hooks';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface LockTimeBottomSheetProps {
  ref: Ref<BottomSheetHandle>;
  onSelect: (value: LockTimeOption['value']) => void;
}

export function LockTimeBottomSheet({ ref, onSelect }: LockTimeBottomSheetProps) {
  const { colors } = useTheme();
  const lockTime = useAppSelector(securitySelectors.getLockTime);
  // False if the stored value matches none of the options, for instance one that is no longer
  // offered.
  const isKnown = LOCK_TIME_OPTIONS.some(({ value }) => value === lockTime);
  return (
    <BottomSheetComponent ref={ref} accessibilityLabel="Automatic lock time" detents={AS_HIGH_AS_CONTENT}>
      <Typography accessibilityRole="header" color={colors.textTertiary} style={styles.title}>
        Automatic lock time
      </Typography>
      <View accessibilityRole="radiogroup" accessibilityLabel="Automatic lock time" style={styles.options}>
        {LOCK_TIME_OPTIONS.map(({ value, label }) => {
          // An unknown value is shown as 'never', so that the group doesn't lose its checked row.
          // This affects the display alone; the store keeps its value until the user taps a row.
          const isSelected = value === (isKnown ? lockTime : 'never');
          return (
            <Touchable
              key={value}
              accessibilityRole="radio"
              aria-checked={isSelected}
              onPress={() => onSelect(value)}
              style={[
                styles.option,
                { backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface },
              ]}
            >
              <Typography style={styles.label}>{label}</Typography>
              {isSelected && <Icon name="checkmark" size={22} />}
            </Touchable>
          );
        })}
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 15, paddingHorizontal: 16, paddingVertical: 8, textTransform: 'uppercase' },
  options: { paddingBottom: 8 },
  option: { flexDirection: 'row', alignItems: 'center', minHeight: 48, paddingHorizontal: 16 },
  label: { flex: 1 },
});

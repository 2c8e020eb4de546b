/*
 * Draws a back arrow that calls `onPress`; it knows nothing of the sheets, so the caller decides
 * where the press leads.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useToolInk } from '../useToolInk';

/** Returns to the previous sheet. */
export function SheetBackButton({ onPress }: { onPress: () => void }) {
  return (
    <Touchable accessibilityLabel="Back" hitSlop={10} onPress={onPress} style={styles.button}>
      <Icon name="back" size={24} color={useToolInk()} />
    </Touchable>
  );
}

/**
 * `flex-start` keeps the pressable area around the icon instead of stretching it across the sheet.
 */
const styles = StyleSheet.create({ button: { alignSelf: 'flex-start', paddingVertical: 4 } });

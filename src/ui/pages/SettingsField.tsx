import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Input } from '@/ui/inputs';

/** A text field that is a row of a group. */
export function SettingsField(field: ComponentProps<typeof Input>) {
  return <Input {...field} containerStyle={[styles.row, field.containerStyle]} />;
}

const styles = StyleSheet.create({
  // The field keeps room for its message below, which touches no edge.
  row: { padding: 16, paddingBottom: 6 },
});

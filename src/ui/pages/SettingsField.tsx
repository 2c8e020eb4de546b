import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Input } from '../inputs';

/** A text field that is a row of a group. */
export function SettingsField(field: ComponentProps<typeof Input>) {
  return <Input {...field} containerStyle={[styles.row, field.containerStyle]} />;
}

const styles = StyleSheet.create({
  // Less space below, because the field itself keeps a line free for its message.
  row: { padding: 16, paddingBottom: 6 },
});

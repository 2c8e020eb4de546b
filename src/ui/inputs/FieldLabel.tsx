/*
 * Draws the line above a field, with the label and its children at the start and the OPTIONAL mark
 * at the far end.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';

interface FieldLabelProps {
  label?: string;
  labelStyle?: StyleProp<TextStyle>;
  optional?: boolean;
  /** Placed right after the label. */
  children?: ReactNode;
}

export function FieldLabel({ label, labelStyle, optional, children }: FieldLabelProps) {
  const { colors } = useTheme();
  // An empty label counts as none. The children and the OPTIONAL mark then go too, and no margin
  // is left above the field.
  if (!label) return null;
  return (
    <View style={styles.row}>
      <View style={styles.label}>
        <Typography variant="body1" weight="600" style={labelStyle}>
          {label}
        </Typography>
        {children}
      </View>
      {optional && (
        <Typography variant="body2" color={colors.textTertiary}>
          OPTIONAL
        </Typography>
      )}
    </View>
  );
}

/**
 * flexShrink lets a long label narrow instead of pushing the mark out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: 6 },
  label: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 6 },
});

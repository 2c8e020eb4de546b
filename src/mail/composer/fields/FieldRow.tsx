import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface FieldRowProps {
  label: string;
  isFirst?: boolean;
  children?: ReactNode;
}

/** One line of the letter's head: what it is, and its value. */
export function FieldRow({ label, isFirst = false, children }: FieldRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: colors.bgBlockquote }]}>
      <Typography color={colors.textTertiary} style={styles.label}>
        {label}
      </Typography>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 52, paddingVertical: 8 },
  label: { fontSize: 17, lineHeight: 23 },
});

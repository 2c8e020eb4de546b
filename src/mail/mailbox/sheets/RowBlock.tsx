import type { ReactNode } from 'react';
import { type AccessibilityRole, StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export const SHEET_ACCENT = '#0091FF';

/** A group of rows in a sheet, on a rounded background. */
export function RowBlock({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.block, { backgroundColor: colors.bgSurface }]}>{children}</View>;
}

interface BlockRowProps {
  icon: ReactNode;
  title: string;
  /** A second line, for rows whose titles may be the same. */
  detail?: string;
  color?: string;
  /** For rows that the user selects. The role tells screen readers whether one or several can be selected. */
  role?: Extract<AccessibilityRole, 'checkbox' | 'radio'>;
  isChosen?: boolean;
  onPress: () => void;
}

export function BlockRow({ icon, title, detail, color, role, isChosen = false, onPress }: BlockRowProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole={role ?? 'button'}
      accessibilityLabel={detail ? `${title}, ${detail}` : title}
      aria-checked={role && isChosen}
      onPress={onPress}
      style={[styles.row, detail !== undefined && styles.highRow]}
    >
      <View style={styles.icon}>{icon}</View>
      <View style={styles.texts}>
        <Typography color={color} numberOfLines={1} ellipsizeMode="tail">
          {title}
        </Typography>
        {detail && (
          <Typography variant="body2" color={colors.textTertiary} numberOfLines={1} ellipsizeMode="middle">
            {detail}
          </Typography>
        )}
      </View>
      {isChosen && <Glyph name="check" size={20} color={SHEET_ACCENT} />}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  block: { borderRadius: 22, overflow: 'hidden' },
  row: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  highRow: { height: 60 },
  icon: { width: 24, alignItems: 'center' },
  texts: { flex: 1 },
});

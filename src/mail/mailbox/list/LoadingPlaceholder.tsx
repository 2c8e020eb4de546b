import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { useToolbarInset } from '../toolbar/useToolbarInset';

const ROWS = Array.from({ length: 8 }, (_, row) => row);

/**
 * Grey shapes of rows, while a folder loads for the first time. They aren't animated, because most folders load in a
 * moment.
 */
export function LoadingPlaceholder() {
  const { colors } = useTheme();
  const contentBottomInset = useToolbarInset();
  const shape = { backgroundColor: colors.bgSurfaceHovered };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Loading messages"
      style={[styles.rows, { bottom: -contentBottomInset, backgroundColor: colors.bgSurface }]}
    >
      {ROWS.map((row) => (
        <View key={row} style={styles.row}>
          <View style={[styles.avatar, shape]} />
          <View style={styles.texts}>
            <View style={styles.topLine}>
              <View style={[styles.title, shape]} />
              <View style={[styles.time, shape]} />
            </View>
            <View style={[styles.subject, shape]} />
            <View style={[styles.preview, shape]} />
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Ends with the list's window, behind the toolbar: a placeholder can't be scrolled.
  rows: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: 12, minHeight: 92, paddingHorizontal: 16, paddingVertical: 14 },
  avatar: { width: 56, height: 56, borderRadius: 28 },
  texts: { flex: 1, gap: 8 },
  topLine: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  title: { width: '58%', height: 16, borderRadius: 8 },
  time: { width: 46, height: 12, borderRadius: 6 },
  subject: { width: '76%', height: 14, borderRadius: 7 },
  preview: { width: '92%', height: 14, borderRadius: 7 },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { LIST_KEYS } from '@/platform/listKeys';
import { useTheme } from '@/ui/theme';

/** The background of a folder's list, or of what is shown in its place. */
export function ListSurface({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View {...LIST_KEYS} style={[styles.surface, { backgroundColor: colors.bgSurface }]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  surface: {
    flex: 1,
    marginTop: 4,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    overflow: 'hidden',
  },
});

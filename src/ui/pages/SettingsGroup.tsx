import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface SettingsGroupProps {
  children?: ReactNode;
  /** Explains the group under its card. */
  caption?: string;
  style?: StyleProp<ViewStyle>;
}

export function SettingsGroup({ children, caption, style }: SettingsGroupProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.group, style]}>
      <View style={[styles.card, { backgroundColor: colors.bgSurface }]}>{children}</View>
      {caption ? (
        <Typography variant="caption" color={colors.textTertiary} style={styles.caption}>
          {caption}
        </Typography>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { width: '100%' },
  card: { borderRadius: 20, overflow: 'hidden' },
  caption: { marginTop: 8, paddingHorizontal: 16 },
});

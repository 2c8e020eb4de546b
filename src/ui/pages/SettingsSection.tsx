/*
 * Puts a heading above a `SettingsGroup` and hands the group's children and caption on to it
 * unchanged.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { SettingsGroup } from './SettingsGroup';

interface SettingsSectionProps extends ComponentProps<typeof SettingsGroup> {
  title: string;
}

/** A group of rows under its title in capitals. */
export function SettingsSection({ title, style, ...group }: SettingsSectionProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.section, style]}>
      <Typography
        accessibilityRole="header"
        color={colors.textTertiary}
        style={styles.title}
        variant="caption"
        weight="500"
      >
        {title}
      </Typography>
      <SettingsGroup {...group} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  title: { paddingHorizontal: 16, fontSize: 13, lineHeight: 18, textTransform: 'uppercase' },
});

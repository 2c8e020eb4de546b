/*
 * Groups settings rows under an optional header line, with room for an element such as a button at
 * its right. The rows and the caption go to `SettingsGroup`, while `style` and `testID` apply to
 * the outer section.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { SettingsGroup } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface WorkspaceSectionCardProps {
  title?: string;
  titleRight?: ReactNode;
  caption?: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
}

export function WorkspaceSectionCard({
  title,
  titleRight,
  caption,
  style,
  testID,
  children,
}: WorkspaceSectionCardProps) {
  const { colors } = useTheme();
  // The header is left out if both of its parts are missing. With `titleRight` alone, the empty
  // title still stretches and keeps that element at the right edge.
  return (
    <View style={[styles.section, style]} testID={testID}>
      {(title || titleRight) && (
        <View style={styles.header}>
          <Typography
            accessibilityRole="header"
            color={colors.textTertiary}
            numberOfLines={1}
            style={styles.title}
            variant="caption"
          >
            {title}
          </Typography>
          {titleRight}
        </View>
      )}
      <SettingsGroup caption={caption}>{children}</SettingsGroup>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { flex: 1 },
});

import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';

interface SettingsGroupProps {
  children?: ReactNode;
  /** A text below the card that explains the group. */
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

interface GroupRowProps extends ViewProps {
  isFirst: boolean;
  isLast: boolean;
}

/** A row of a very long group. A list draws the rows one by one, and together they look like a card. */
export function GroupRow({ isFirst, isLast, style, ...view }: GroupRowProps) {
  const { colors } = useTheme();
  const look = [{ backgroundColor: colors.bgSurface }, isFirst && styles.first, isLast && styles.last, style];
  return <View {...view} style={look} />;
}

const RADIUS = 20;

const styles = StyleSheet.create({
  group: { width: '100%' },
  card: { borderRadius: RADIUS, overflow: 'hidden' },
  first: { borderTopLeftRadius: RADIUS, borderTopRightRadius: RADIUS, overflow: 'hidden' },
  last: { borderBottomLeftRadius: RADIUS, borderBottomRightRadius: RADIUS, overflow: 'hidden' },
  caption: { marginTop: 8, paddingHorizontal: 16 },
});

/*
 * Draws one pressable settings row: an icon, a title that takes the free width, an optional value
 * and a chevron, with a divider below unless it is switched off.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { RowDivider } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface NewSettingsItemProps {
  title: string;
  onPress: () => void;
  icon?: ReactNode;
  /**
   * Left out or empty, no text is drawn before the chevron.
   */
  value?: string;
  /**
   * On by default; lists pass false for the last row of a group.
   */
  showDivider?: boolean;
  titleColor?: string;
}

/** A row that leads to a page of settings. */
export function NewSettingsItem({
  title,
  onPress,
  icon,
  value = '',
  showDivider = true,
  titleColor,
}: NewSettingsItemProps) {
  const { colors } = useTheme();
  return (
    <>
      <Touchable onPress={onPress} style={styles.row}>
        <View style={styles.icon}>{icon}</View>
        <Typography color={titleColor} style={styles.title}>
          {title}
        </Typography>
        {value !== '' && <Typography color={colors.textTertiary}>{value}</Typography>}
        <Icon name="chevron-right" color={colors.iconSecondary} size={20} style={styles.chevron} />
      </Touchable>
      {showDivider && <RowDivider start={16 + ICON_SIZE + 12} />}
    </>
  );
}

/**
 * Also sets where the divider starts: 16 of row padding + 26 of icon + 12 of gap = 54, the left
 * edge of the title. Changing the padding or the gap in the styles means changing that sum too.
 */
const ICON_SIZE = 26;

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  icon: { width: ICON_SIZE, height: ICON_SIZE, alignItems: 'center', justifyContent: 'center' },
  title: { flex: 1 },
  chevron: { marginLeft: -8, marginRight: -6 },
});

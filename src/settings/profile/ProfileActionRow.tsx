/*
 * Draws one tappable line of a menu with an optional icon, a title and an optional chevron. It
 * keeps no state; the props decide its look, and a tap goes straight to onPress.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Icon, type IconName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

const DESTRUCTIVE_RED = '#FF3C21';

interface ProfileActionRowProps {
  title: string;
  onPress: () => void;
  /**
   * Ignored if renderIcon is given; with neither, the title moves to the left edge of the content.
   */
  icon?: IconName;
  /** For icons that the icon set doesn't have; gets the row's colour. */
  renderIcon?: (color: string) => ReactNode;
  destructive?: boolean;
  showChevron?: boolean;
  testID?: string;
}

export function ProfileActionRow({
  title,
  onPress,
  icon,
  renderIcon,
  destructive = false,
  showChevron = true,
  testID,
}: ProfileActionRowProps) {
  const { colors, isDark } = useTheme();
  // Shared by icon and title, so a destructive row turns red as a whole except for the chevron,
  // which has its own colour.
  const ink = destructive ? DESTRUCTIVE_RED : colors.textPrimary;
  return (
    <Touchable accessibilityLabel={title} onPress={onPress} testID={testID} style={styles.row}>
      {renderIcon ? renderIcon(ink) : icon && <Icon name={icon} size={22} color={ink} />}
      <Typography numberOfLines={1} color={ink} style={styles.title}>
        {title}
      </Typography>
      {showChevron && (
        <Icon name="chevron-right" size={14} color={isDark ? colors.iconSecondary : '#C7C7CC'} />
      )}
    </Touchable>
  );
}

/**
 * The title takes the free width, which keeps the chevron at the right edge.
 */
const styles = StyleSheet.create({
  row: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  title: { flex: 1 },
});

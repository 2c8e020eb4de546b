/*
 * Draws an address as a row: avatar, name, optional status dot, the address itself and an optional
 * chevron. It handles no presses and keeps no state, so a caller that wants a row to tap has to
 * wrap it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { StatusDot } from './StatusDot';

interface AliasIdentityRowProps {
  /** If empty, the address is shown instead. */
  name?: string;
  address?: string;
  /**
   * Fades the texts and reaches the avatar too. The status dot shows its opposite, so set it
   * correctly wherever `showStatusDot` is on.
   */
  isInactive?: boolean;
  showStatusDot?: boolean;
  showChevron?: boolean;
  /** Replaces the initial in the avatar. */
  avatarIcon?: ReactNode;
  avatarColors?: [string, string];
  avatarBorderRadius?: number;
}

/** An address with its avatar and name. */
export function AliasIdentityRow({
  name,
  address = '',
  isInactive = false,
  showStatusDot = false,
  showChevron = false,
  avatarIcon,
  avatarColors,
  avatarBorderRadius,
}: AliasIdentityRowProps) {
  const { colors } = useTheme();
  // The avatar gets this title too, so an address without a name is drawn from the address. The
  // second line shows the address in either case, which then appears twice.
  const title = name || address;
  return (
    <View style={styles.row}>
      <Avatar
        borderRadius={avatarBorderRadius}
        customColors={avatarColors}
        customIcon={avatarIcon}
        isInactive={isInactive}
        name={title}
      />
      <View style={[styles.texts, isInactive && styles.inactive]}>
        <View style={styles.title}>
          <Typography numberOfLines={1} style={styles.name}>
            {title}
          </Typography>
          {showStatusDot && <StatusDot isActive={!isInactive} />}
        </View>
        <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
          {address}
        </Typography>
      </View>
      {showChevron && <Icon name="chevron-right" color={colors.iconSecondary} size={20} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 10 },
  texts: { flex: 1 },
  inactive: { opacity: 0.5 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1 },
});

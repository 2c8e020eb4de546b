/*
 * Shows a role as a small pill beside a name, with the text that `getRoleBadgeLabel` chooses.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { DomainRole } from '@/accounts/types';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getRoleBadgeLabel } from './roleLabels';

interface RoleBadgeProps {
  role?: DomainRole | null;
  style?: StyleProp<ViewStyle>;
}

export function RoleBadge({ role, style }: RoleBadgeProps) {
  const { colors } = useTheme();
  const label = getRoleBadgeLabel(role);
  // Only 'owner' and 'admin' have a label, so 'member', null and a missing role render nothing.
  if (!label) return null;
  // Screen readers get one element, such as "Role: Admin", because the bare label wouldn't say
  // what it refers to.
  return (
    <View
      accessible
      accessibilityLabel={`Role: ${label}`}
      role="img"
      style={[styles.badge, { backgroundColor: colors.bgSurfaceHovered }, style]}
      testID="workspace-role-badge"
    >
      <Typography numberOfLines={1} variant="caption" weight="500">
        {label}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { alignSelf: 'center', borderRadius: 6, paddingHorizontal: 6, paddingVertical: 2 },
});

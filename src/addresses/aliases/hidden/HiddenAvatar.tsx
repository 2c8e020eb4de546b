/*
 * Draws the avatar of one address and marks it inactive when it is off; the state comes from the
 * record unless the caller passes one, such as a switch not yet saved.
 */
import { Avatar } from '@/ui/avatar';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import type { AliasRecord } from '../../types';

interface HiddenAvatarProps {
  alias: AliasRecord;
  isActive?: boolean;
}

/** The avatar of a hide-my-email address. */
export function HiddenAvatar({ alias, isActive = alias.active }: HiddenAvatarProps) {
  const { colors } = useTheme();
  return (
    <Avatar
      borderRadius={12}
      customIcon={<Glyph color={isActive ? colors.staticWhite : colors.textTertiary} name="mask" />}
      isInactive={!isActive}
      name={alias.name || alias.address}
    />
  );
}

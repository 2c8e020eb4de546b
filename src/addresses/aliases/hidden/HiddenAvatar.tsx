import { Avatar } from '@/ui/avatar';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import type { AliasRecord } from '../../types';

interface HiddenAvatarProps {
  alias: AliasRecord;
  isActive?: boolean;
}

/** Of an address behind which nobody is seen. */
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

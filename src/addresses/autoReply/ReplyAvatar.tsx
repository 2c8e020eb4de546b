/*
 * Avatar with the reply icon, used where no single alias can lend its own.
 */
import { Avatar } from '@/ui/avatar';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

export function ReplyAvatar() {
  const { colors } = useTheme();
  return (
    <Avatar
      customColors={['#5BC8FF', '#1FADFF']}
      customIcon={<Icon color={colors.staticWhite} name="reply" size={22} />}
      name=""
    />
  );
}

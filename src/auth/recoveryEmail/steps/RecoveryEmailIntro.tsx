/*
 * Renders one fixed paragraph in the secondary text colour, without props, so the wording can't
 * differ between its users.
 */
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function RecoveryEmailIntro() {
  const { colors } = useTheme();
  return (
    <Typography color={colors.textSecondary}>
      Recovery email adds an extra layer of protection when you need to regain access to your inbox without
      your seed phrase. Recommended, but optional.
    </Typography>
  );
}

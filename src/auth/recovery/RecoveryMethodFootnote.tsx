/*
 * Shows a note that compares the two recovery methods. The bold words are nested text, so they
 * wrap with the sentence, and the explicit spaces are needed because JSX drops line breaks.
 */
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export function RecoveryMethodFootnote() {
  const { colors } = useTheme();
  return (
    <Typography variant="body2" color={colors.textSecondary}>
      Both methods restore access to your account. Recovery by email{' '}
      <Typography variant="body2" weight="600">
        permanently removes access
      </Typography>{' '}
      to your older Vorlix Encrypted emails. The seed phrase keeps everything as it is.
    </Typography>
  );
}

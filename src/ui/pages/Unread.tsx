import type { ButtonProps } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/** In place of what could not be read, and may well be there. */
export function UnreadNote() {
  const { colors } = useTheme();
  return (
    <Typography accessibilityRole="alert" align="center" color={colors.textSecondary}>
      Couldn’t load the data. Check your connection and try again.
    </Typography>
  );
}

interface Reading {
  isFetching: boolean;
  refetch: () => unknown;
}

/** What a page's button does meanwhile. It stays the same button, and so keeps the focus. */
export const tryAgain = ({ isFetching, refetch }: Reading): ButtonProps => ({
  title: 'Try again',
  loading: isFetching,
  onPress: () => void refetch(),
});

import { ActivityIndicator } from 'react-native';
import type { ButtonProps } from '../controls';
import { useTheme } from '../theme';
import { Typography } from '../typography';

const LOAD_FAILED = 'Couldn’t load the data. Check your connection and try again.';

/** Shown instead of data that could not be loaded. */
export function LoadFailureNote({ text = LOAD_FAILED }: { text?: string }) {
  const { colors } = useTheme();
  return (
    <Typography accessibilityRole="alert" align="center" color={colors.textSecondary}>
      {text}
    </Typography>
  );
}

/** Shown instead of data that hasn't been read yet: during the first attempt a spinner, after a failure a note. */
export function UnreadNote({ hasFailed }: { hasFailed: boolean }) {
  const { colors } = useTheme();
  if (hasFailed) return <LoadFailureNote />;
  return <ActivityIndicator accessibilityLabel="Loading" color={colors.textSecondary} />;
}

interface Reading {
  isFetching: boolean;
  refetch: () => unknown;
}

/**
 * The properties that turn a page's button into "Try again" after a failure. It stays the same button, and so keeps the
 * focus.
 */
export const tryAgain = ({ isFetching, refetch }: Reading): ButtonProps => ({
  title: 'Try again',
  loading: isFetching,
  onPress: () => void refetch(),
});

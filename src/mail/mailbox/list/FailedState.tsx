import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EmptyPicture } from './EmptyPicture';

interface FailedStateProps {
  /** Only further rows are missing. */
  hasRows: boolean;
  /** A new attempt is under way. */
  isTrying: boolean;
  /** Absent while a new attempt isn't possible. */
  onRetry: (() => void) | undefined;
}

/** Shown for messages that the service couldn't send and that the device hasn't kept. */
export function FailedState({ hasRows, isTrying, onRetry }: FailedStateProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.middle, hasRows && styles.belowRows]}>
      {!hasRows && <EmptyPicture subject="mail" />}
      <Typography
        weight="600"
        align="center"
        color={colors.textTertiary}
        style={hasRows ? undefined : styles.title}
      >
        {hasRows ? 'More messages could not be loaded' : 'Your messages could not be loaded'}
      </Typography>
      {!hasRows && (
        <Typography align="center" color={colors.textTertiary}>
          They will show here as soon as there is a connection.
        </Typography>
      )}
      {onRetry && <Button title="Try again" variant="outlined" loading={isTrying} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 32 },
  belowRows: { paddingVertical: 16 },
  title: { fontSize: 22, lineHeight: 28 },
});

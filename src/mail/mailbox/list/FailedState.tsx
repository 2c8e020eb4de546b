import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useToolbarInset } from '../toolbar/useToolbarInset';
import { EmptyPicture } from './EmptyPicture';

interface FailedStateProps {
  /** A new attempt is under way. */
  isTrying?: boolean;
  /** Absent while a new attempt isn't possible. */
  onRetry?: () => void;
}

/** Shown for a folder that the service couldn't send and that the device hasn't kept. */
export function FailedState({ isTrying = false, onRetry }: FailedStateProps) {
  const { colors } = useTheme();
  const contentBottomInset = useToolbarInset();
  return (
    <View accessibilityLiveRegion="polite" style={[styles.middle, { paddingBottom: contentBottomInset }]}>
      <EmptyPicture subject="mail" />
      <Typography weight="600" align="center" color={colors.textTertiary} style={styles.title}>
        Your messages could not be loaded
      </Typography>
      <Typography align="center" color={colors.textTertiary}>
        They will show here as soon as there is a connection.
      </Typography>
      {onRetry && <Button title="Try again" variant="outlined" loading={isTrying} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 32 },
  title: { fontSize: 22, lineHeight: 28 },
});

/*
 * Offers an application update as one row whose text and icon follow the state of the update. A
 * press calls startUpdate whatever the status is, so the same row starts the update, retries it
 * after an error and goes on once installs are allowed. While the update is busy the row is
 * disabled and a spinner takes the place of the icon.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { InAppUpdateState } from './useOfferedUpdate';

/**
 * 'idle' falls to the default, which is the offer itself. The progress is printed as it comes,
 * without rounding: 42 gives "42%".
 */
function describe({ status, progress, targetVersion }: InAppUpdateState): [title: string, subtitle: string] {
  switch (status) {
    case 'downloading':
      return ['Downloading update…', `${progress}%`];
    case 'installing':
      return ['Installing…', 'Confirm in the system dialog'];
    case 'needsPermission':
      return ['Allow app installs', 'Enable it, then tap again'];
    case 'error':
      return ['Update failed', 'Tap to retry'];
    default:
      return ['Update available', `Version ${targetVersion}`];
  }
}

export function UpdateActionRow({ update }: { update: InAppUpdateState }) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  // isBusy is taken from the provider and not worked out from the status, so the provider has to
  // keep the two in agreement.
  const { isBusy, startUpdate } = update;
  const [title, subtitle] = describe(update);
  const press = () => {
    triggerLight();
    startUpdate();
  };
  return (
    <Touchable aria-busy={isBusy} disabled={isBusy} onPress={press} style={styles.row}>
      {isBusy ? (
        <ActivityIndicator aria-hidden size="small" color={colors.textPrimary} style={styles.icon} />
      ) : (
        <Glyph name="download" size={24} color={colors.textPrimary} />
      )}
      <View style={styles.texts}>
        <Typography numberOfLines={1}>{title}</Typography>
        <Typography variant="body2" color={colors.textTertiary}>
          {subtitle}
        </Typography>
      </View>
    </Touchable>
  );
}

/**
 * The spinner gets the 24 points of the glyph, so the text doesn't shift when one replaces the
 * other.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 10 },
  icon: { width: 24, height: 24 },
  texts: { flex: 1 },
});

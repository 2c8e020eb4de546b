/*
 * Turns a message's tracker count into a small tappable line in the theme's tertiary text colour.
 * The same number and noun go into the line and into the title of the alert, which lists the hosts
 * one per line below a fixed explanation. The component keeps no state of its own.
 */
import { StyleSheet } from 'react-native';
import { VorlixAlert } from '@/ui/alerts';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { TrackerCount } from './trackers';

const EXPLANATION =
  'Hidden images that report to the sender when, where and on which device you open an email were not loaded.';

/** Says how many pictures of a message were kept from reporting, and on a tap to whom. Nothing where there were none. */
export function BlockedTrackers({ trackers: { count, hosts } }: { trackers: TrackerCount }) {
  const { colors } = useTheme();
  // This return has to stay below useTheme: React needs the same hooks in the same order on each
  // render, and the count of a mounted line may change from 0 to 2.
  if (count === 0) return null;
  // Chosen once for both texts, so that they agree: 1 gives "1 tracker blocked", 3 gives "3
  // trackers blocked".
  const trackers = count === 1 ? 'tracker' : 'trackers';
  return (
    <Touchable
      hitSlop={6}
      onPress={() =>
        VorlixAlert.alert(`${count} ${trackers} blocked`, `${EXPLANATION}\n\n${hosts.join('\n')}`)
      }
      style={styles.line}
    >
      <Icon name="smart-tracker" size={14} color={colors.textTertiary} />
      <Typography variant="caption" color={colors.textTertiary}>
        Blocked {count} {trackers}
      </Typography>
    </Touchable>
  );
}

/**
 * With alignSelf the line is only as wide as its content, so a tap on the empty space far to its
 * right does not open the alert.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 6, paddingVertical: 2 },
});

/*
 * Lays out the cards of a message in the given order, trips as `TripCard` and the others as
 * `SmartCardRow`, with the line about trackers at the end. It holds no state, and presses go back
 * to the caller through the two callbacks. The kind of a card is its React key, so `cards` must
 * not have two of one kind.
 */
import { StyleSheet, View } from 'react-native';
import type { TrackerCount } from '@/mailSafety/trackers';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SmartPressable } from '../SmartPressable';
import { TripCard } from '../trips/TripCard';
import type { SmartCard } from '../types';
import { SmartCardRow } from './SmartCardRow';

interface SmartCardsProps {
  /** The cards in the order in which they are shown. */
  cards: readonly SmartCard[];
  blockedTrackers?: Pick<TrackerCount, 'count'>;
  /** When the message was written. */
  writtenAt?: number;
  onOpenUrl: (url: string, texts?: readonly string[]) => void;
  onTrackersPress: () => void;
}

/** The cards of a message and the number of blocked trackers. Renders nothing if there is neither. */
export function SmartCards({
  cards,
  blockedTrackers,
  writtenAt,
  onOpenUrl,
  onTrackersPress,
}: SmartCardsProps) {
  // Without `blockedTrackers` the count is 0, which hides the line.
  const count = blockedTrackers?.count ?? 0;
  // One card or one tracker is enough to go on. Without this return an empty view would still take
  // up 16 points of padding.
  if (cards.length === 0 && count === 0) return null;
  return (
    <View style={styles.cards}>
      {cards.map((card) =>
        card.kind === 'flight' || card.kind === 'stay' || card.kind === 'event' ? (
          <TripCard key={card.kind} card={card} writtenAt={writtenAt} onOpenUrl={onOpenUrl} />
        ) : (
          <SmartCardRow key={card.kind} card={card} onOpenUrl={onOpenUrl} />
        ),
      )}
      {count > 0 && <TrackerLine count={count} onPress={onTrackersPress} />}
    </View>
  );
}

/**
 * Rendered only for a count above 0, so the text needs just two forms: 'Blocked 1 tracker' and,
 * for 3, 'Blocked 3 trackers'.
 */
function TrackerLine({ count, onPress }: { count: number; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <SmartPressable
      accessibilityRole="button"
      hitSlop={6}
      pressedScale={1}
      pressedOpacity={0.6}
      onPress={onPress}
      style={styles.trackers}
    >
      <Icon name="smart-tracker" size={14} color={colors.textTertiary} />
      <Typography variant="caption" color={colors.textTertiary}>
        {count === 1 ? 'Blocked 1 tracker' : `Blocked ${count} trackers`}
      </Typography>
    </SmartPressable>
  );
}

/**
 * `alignSelf` keeps the tracker line as wide as its content, so the empty space beside it doesn't
 * react to a press.
 */
const styles = StyleSheet.create({
  cards: { gap: 12, paddingTop: 4, paddingBottom: 12 },
  trackers: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 6,
    paddingVertical: 2,
  },
});

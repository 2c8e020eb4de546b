/*
 * Draws a trip as a card whose details fold away under its head. The trip is first turned into
 * texts, a route, details and buttons, which the markup then only lays out. Two values describe
 * the fold: a boolean that controls access and labels, and an animated number, 0 when folded and 1
 * when open, from which the styles are derived. The details stay mounted while folded, so they
 * have to be withdrawn separately from keyboard, touch and screen readers.
 */
import { memo, useLayoutEffect, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { Icon, type IconName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SmartPressable } from '../SmartPressable';
import { TypeLabel } from '../TypeLabel';
import type { TripCard as Trip } from '../types';
import { FlightPath } from './FlightPath';
import { StayNights } from './StayNights';
import { Buttons, Detail, Endpoint } from './TripPieces';
import { describeTrip, tripCardKey } from './tripContent';
import { useTripFold } from './useTripFold';

/**
 * Typed by the kind of trip, so a new kind does not compile until it has an entry here. The
 * entries are spread into the type label, whose props must keep these names.
 */
const TYPES: Record<Trip['kind'], { icon: IconName; text: string }> = {
  flight: { icon: 'smart-flight', text: 'Flight' },
  stay: { icon: 'smart-stay', text: 'Stay' },
  event: { icon: 'smart-event', text: 'Event' },
};

/**
 * How far down the chevron sits when the card is folded.
 */
const CHEVRON_FOLDED_OFFSET = 22;

interface TripCardProps {
  card: Trip;
  /** When the message was written. */
  writtenAt?: number;
  /**
   * Compared by identity, like the other props, so a new function on each render of the parent
   * defeats the memo.
   */
  onOpenUrl: (url: string) => void;
}

/** The card of a flight, a stay or an event. A tap on its head folds the details away. */
export const TripCard = memo(function TripCard({ card, writtenAt, onOpenUrl }: TripCardProps) {
  const { colors } = useTheme();
  const { isExpanded, fold, toggle, holderStyle, measureBody } = useTripFold(tripCardKey(card));
  // Recalculated when the card is a different object, even one with equal contents.
  const trip = useMemo(() => describeTrip(card, writtenAt), [card, writtenAt]);
  const { title, expandedSubtitle, collapsedSubtitle, route, details, buttons } = trip;

  const body = useRef<View>(null);
  // A layout effect runs once the ref is set and before the change is painted, so a folded body
  // does not appear with its buttons still in reach. Whatever the call returns is handed to React
  // as the cleanup.
  useLayoutEffect(() => setOutOfReach(body.current, !isExpanded), [isExpanded]);

  // Together with the next style this fades one subtitle out before the other fades in. At 0.25
  // the collapsed one is half visible, at 0.5 both are gone, and at 0.75 the expanded one is half
  // visible, so the two texts never overlap.
  const expandedStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0.5, 1], [0, 1], Extrapolation.CLAMP),
  }));
  const collapsedStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0, 0.5], [1, 0], Extrapolation.CLAMP),
  }));
  // The right-pointing icon points down when folded and up when open. The shift comes before the
  // rotation, as otherwise it would follow the turned axis and move sideways.
  const chevronStyle = useAnimatedStyle(() => ({
    transform: [
      { translateY: interpolate(fold.value, [0, 1], [CHEVRON_FOLDED_OFFSET, 0]) },
      { rotate: `${interpolate(fold.value, [0, 1], [90, -90])}deg` },
    ],
  }));
  // The details stay invisible until 0.35, when part of the space is already open, while they
  // slide down the last 8 points.
  const bodyStyle = useAnimatedStyle(() => ({
    opacity: interpolate(fold.value, [0.35, 1], [0, 1], Extrapolation.CLAMP),
    transform: [{ translateY: interpolate(fold.value, [0, 1], [-8, 0]) }],
  }));

  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurfaceHovered }]}>
      <SmartPressable
        accessibilityRole="button"
        aria-expanded={isExpanded}
        accessibilityHint={isExpanded ? 'Collapses the card' : 'Expands the card'}
        pressedScale={1}
        pressedOpacity={0.7}
        onPress={toggle}
        style={styles.header}
      >
        <View style={styles.headerText}>
          <TypeLabel {...TYPES[card.kind]} />
          <View style={styles.titles}>
            <Typography weight="600" numberOfLines={2} style={styles.title}>
              {title}
            </Typography>
            {(expandedSubtitle || collapsedSubtitle) && (
              <View>
                <Animated.View aria-hidden={!isExpanded} style={expandedStyle}>
                  <Subtitle text={expandedSubtitle} />
                </Animated.View>
                <Animated.View aria-hidden={isExpanded} style={[styles.above, collapsedStyle]}>
                  <Subtitle text={collapsedSubtitle} />
                </Animated.View>
              </View>
            )}
          </View>
        </View>
        <Animated.View style={chevronStyle}>
          <Icon name="chevron-right" size={16} color={colors.textTertiary} />
        </Animated.View>
      </SmartPressable>
      <Animated.View style={[styles.holder, holderStyle]}>
        <View
          ref={body}
          aria-hidden={!isExpanded}
          importantForAccessibility={isExpanded ? 'auto' : 'no-hide-descendants'}
          onLayout={measureBody}
          style={!isExpanded && styles.untouchable}
        >
          <Animated.View style={[styles.body, bodyStyle]}>
            {route && (
              <View style={styles.route}>
                <Endpoint {...route.from} />
                {route.kind === 'flight' ? (
                  <FlightPath {...route} active={isExpanded} />
                ) : (
                  <StayNights label={route.nights} active={isExpanded} introKey={route.introKey} />
                )}
                <Endpoint {...route.to} align="end" />
              </View>
            )}
            {details.length > 0 && (
              <View style={[styles.divider, { backgroundColor: colors.borderDividerStroke }]} />
            )}
            {details.length > 0 && (
              <View style={styles.details}>
                {details.map((detail, place) => (
                  <Detail
                    key={detail.label}
                    {...detail}
                    align={card.kind === 'flight' && place > 0 ? 'end' : 'start'}
                  />
                ))}
              </View>
            )}
            <Buttons buttons={buttons} onOpenUrl={onOpenUrl} />
          </Animated.View>
        </View>
      </Animated.View>
    </View>
  );
});

/** An empty subtitle keeps the height of its line. */
function Subtitle({ text = ' ' }: { text?: string }) {
  const { colors } = useTheme();
  // The blank default replaces only an undefined text. The expanded subtitle needs it when just
  // the collapsed one exists, because it alone gives the pair its height; the other lies over it.
  return (
    <Typography variant="body2" color={colors.textTertiary} numberOfLines={1} style={styles.subtitle}>
      {text}
    </Typography>
  );
}

/**
 * The gap above the details is padding of the body, inside the clipped holder, so it disappears
 * with them.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 16, padding: 16, overflow: 'hidden' },
  header: { flexDirection: 'row', alignItems: 'flex-start', gap: 16 },
  headerText: { flex: 1, gap: 8 },
  titles: { gap: 2 },
  title: { lineHeight: 20.4 },
  subtitle: { lineHeight: 19.6 },
  above: { ...StyleSheet.absoluteFill },
  holder: { overflow: 'hidden' },
  untouchable: { pointerEvents: 'none' },
  body: { paddingTop: 16, gap: 16 },
  route: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-end', gap: 4 },
  divider: { height: 2 * StyleSheet.hairlineWidth },
  details: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
});

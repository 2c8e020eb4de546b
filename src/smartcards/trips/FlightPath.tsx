import { useEffect, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { useAnimatedProps, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { Circle, Path } from 'react-native-svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { DESTINATION, getPlaneAngle, PICTURE, PLANE_BOX, pointAt, writeRouteAhead } from './flightPicture';
import { describeProgress } from './flightProgress';
import { type FlightWindow, flightPhaseAt } from './tripDates';
import { useTakeOff } from './useTakeOff';

interface FlightPathProps {
  window: FlightWindow | null;
  /** The duration of the whole flight, as `formatDuration` writes it. */
  duration?: string;
  /** Whether the card around it is open. */
  active?: boolean;
  /** The flight's key in the record of animations that have been shown. */
  introKey: string;
}

const CLOCK_MS = 30_000;

const MovingPath = Animated.createAnimatedComponent(Path);

/** Shows the position of a flight on its route and the time that remains. A tap replays the take-off. */
export function FlightPath({ window, duration, active = true, introKey }: FlightPathProps) {
  const { colors } = useTheme();
  const [now, setNow] = useState(Date.now);
  const { phase, progress } = flightPhaseAt(window, now);
  useEffect(() => {
    if (!window || phase === 'landed') return;
    const timer = setInterval(() => setNow(Date.now()), CLOCK_MS);
    return () => clearInterval(timer);
  }, [window, phase]);

  /** The share of its full width that the picture gets on a narrow card. */
  const scale = useSharedValue(1);
  const { flown, visibility, takeOff } = useTakeOff({ progress, isActive: active, introKey });
  const plane = useAnimatedStyle(() => {
    const angle = getPlaneAngle(flown.value);
    const { x, y } = pointAt(angle);
    return {
      opacity: visibility.value,
      transform: [
        { translateX: x * scale.value - PLANE_BOX / 2 },
        { translateY: y * scale.value - PLANE_BOX / 2 },
        { rotate: `${90 + angle}deg` },
      ],
    };
  });
  const line = useAnimatedProps(() => ({ d: writeRouteAhead(flown.value), strokeOpacity: visibility.value }));

  const label = describeProgress(window, duration, now);
  return (
    <Pressable
      accessibilityRole="image"
      accessibilityLabel={label ? `Flight: ${label}` : 'Flight route'}
      accessibilityHint="Replays the take-off animation"
      onLayout={({ nativeEvent }) => {
        scale.value = nativeEvent.layout.width / PICTURE.width;
      }}
      onPress={() => takeOff(0)}
      style={styles.picture}
    >
      <Drawing
        width="100%"
        viewBox={`0 0 ${PICTURE.width} ${PICTURE.canvasHeight}`}
        fill="none"
        style={styles.canvas}
      >
        <MovingPath animatedProps={line} stroke={colors.staticNeon} strokeWidth={2} />
        <Circle cx={DESTINATION.x} cy={DESTINATION.y} r={1} fill={colors.staticNeon} />
      </Drawing>
      {label && (
        <Typography align="center" color={colors.textTertiary} style={styles.label}>
          {label}
        </Typography>
      )}
      <Animated.View style={[styles.plane, plane]}>
        <Drawing width={12.6667} height={13.3333} viewBox="0 0 19 20">
          <Path d={PLANE} fill={colors.textPrimary} />
        </Drawing>
      </Animated.View>
    </Pressable>
  );
}

/** The plane seen from above, nose up. */
const PLANE =
  'M9.5 0c.95 0 1.7 1.2 1.7 2.7v4.6l7.6 4.9v2l-7.6-2.4v4.3l2.4 1.9v1.6l-4.1-1.1-4.1 1.1V18l2.4-1.9v-4.3L.2 14.2v-2l7.6-4.9V2.7C7.8 1.2 8.55 0 9.5 0z';

const styles = StyleSheet.create({
  // Only the picture shrinks on a narrow card. The airports' codes must keep their width, or they are cut off.
  picture: { width: PICTURE.width, minWidth: 72, height: PICTURE.height, flexShrink: 1_000_000 },
  canvas: { aspectRatio: PICTURE.width / PICTURE.canvasHeight },
  label: { position: 'absolute', top: 13, width: '100%', fontSize: 12, lineHeight: 17 },
  plane: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: PLANE_BOX,
    height: PLANE_BOX,
    padding: 1.3328,
    pointerEvents: 'none',
  },
});

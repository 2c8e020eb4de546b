import { memo, useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useReducedMotion } from 'react-native-reanimated';
import { Circle, Defs, LinearGradient, Path, Stop } from '@/platform/svg';
import { turning } from '@/ui/controls';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { useToolInk } from '../useToolInk';

const POINTER = 'M10.6 10.6l9.6 3.5a.5.5 0 0 1 0 .94l-3.9 1.6-1.6 3.9a.5.5 0 0 1-.94 0z';
const RAYS =
  'M8.25 2.5h1.3v3.2h-1.3zM2.6 8.1h3.2v1.3H2.6zM4 4.9l.92-.92 2.26 2.26-.92.92zM4 12.6l2.26-2.26.92.92-2.26 2.26zM10.6 6.24l2.26-2.26.92.92-2.26 2.26z';
/** Slightly larger than the colour wheel, so that no edge of it shows. */
const COVER = 'M1.9 8.75a7 7 0 1 0 14 0a7 7 0 1 0-14 0z';
const STOPS = [
  [0, '#0003CF'],
  [0.139423, '#8B00FB'],
  [0.302885, '#EF00D7'],
  [0.442308, '#F76D65'],
  [0.548077, '#FFCC00'],
  [0.692308, '#78F765'],
  [1, '#0003CF'],
] as const;
const CENTER = { x: 8.9, y: 8.75 };
const REACH = 6.4;
const TURNING = turning(4200);

/**
 * The icon of the writing assistant, with moving colours. A colour wheel turns behind a mask in the header's colour:
 * turning a finished picture costs no time, while drawing each frame would slow down typing.
 */
export const ComposerAnimatedAiIcon = memo(function ComposerAnimatedAiIcon({ size = 28 }: { size?: number }) {
  const { colors } = useTheme();
  const ink = useToolInk();
  const gradient = useId();
  const isStill = useReducedMotion();
  const unit = size / 24;
  const wheel = {
    left: (CENTER.x - REACH) * unit,
    top: (CENTER.y - REACH) * unit,
    width: 2 * REACH * unit,
    height: 2 * REACH * unit,
  };
  return (
    <View style={{ width: size, height: size }}>
      <Animated.View style={[styles.wheel, wheel, !isStill && TURNING]}>
        <Drawing width={wheel.width} height={wheel.height} viewBox="0 0 2 2">
          <Defs>
            <LinearGradient id={gradient} gradientUnits="userSpaceOnUse" x1={0} y1={1} x2={2} y2={1}>
              {STOPS.map(([offset, color]) => (
                <Stop key={offset} offset={offset} stopColor={color} />
              ))}
            </LinearGradient>
          </Defs>
          <Circle cx={1} cy={1} r={1} fill={`url(#${gradient})`} />
        </Drawing>
      </Animated.View>
      <Drawing width={size} height={size} viewBox="0 0 24 24" fill="none">
        <Path d={COVER + RAYS} fill={colors.bgSurface} fillRule="evenodd" />
        <Path d={POINTER} stroke={ink} strokeWidth={1.25} />
      </Drawing>
    </View>
  );
});

const styles = StyleSheet.create({ wheel: { position: 'absolute' } });

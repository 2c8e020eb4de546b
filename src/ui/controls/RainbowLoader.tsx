/*
 * Draws a ring with a small gap, coloured by a horizontal gradient, and turns it for as long as
 * `spinning` is true. The outer view fixes the layout size, while the animated view inside it
 * carries the drawing round.
 */
import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Circle, Defs, LinearGradient, Stop } from '@/platform/svg';
import { Drawing } from '../icons/Drawing';
import { turning } from './turning';

const RAINBOW = ['#F7AD79', '#5D7CFF', '#9480D5', '#F166C0', '#FC6262', '#FFFFFF'];
/**
 * The rest of the circle stays open. On a closed ring the turning would show only in the colours.
 */
const DRAWN_SHARE = 0.96;

interface RainbowLoaderProps {
  size?: number;
  strokeWidth?: number;
  /** The time for one turn. */
  durationMs?: number;
  colors?: readonly string[];
  spinning?: boolean;
}

export function RainbowLoader({
  size = 24,
  strokeWidth = 3,
  durationMs = 1200,
  colors = RAINBOW,
  spinning = true,
}: RainbowLoaderProps) {
  // Each ring needs its own gradient id: a hidden ring with the same id would take the colours away.
  const gradient = useId();
  // The stroke is centred on its path, so the diameter is `size - strokeWidth`: 24 and 3 give 21
  // and a length of about 66. The dash then covers about 63.3, and the following gap, a whole
  // circle long, keeps a second dash from starting.
  const length = Math.PI * (size - strokeWidth);
  return (
    <View style={{ width: size, height: size }}>
      <Animated.View style={[styles.ring, spinning && turning(durationMs)]}>
        <Drawing width={size} height={size} viewBox={`0 0 ${size} ${size}`}>
          <Defs>
            <LinearGradient id={gradient} x1="0%" y1="0%" x2="100%" y2="0%">
              {colors.map((color, index) => {
                // Spreads the colours evenly from edge to edge: six colours lie at 0%, 20%, 40%
                // and so on up to 100%.
                const offset = `${(index / (colors.length - 1)) * 100}%`;
                // The offset serves as the key because a palette may repeat a colour, but no two
                // stops share a position.
                return <Stop key={offset} offset={offset} stopColor={color} />;
              })}
            </LinearGradient>
          </Defs>
          <Circle
            cx={size / 2}
            cy={size / 2}
            r={(size - strokeWidth) / 2}
            strokeWidth={strokeWidth}
            fill="none"
            stroke={`url(#${gradient})`}
            strokeDasharray={[DRAWN_SHARE * length, length]}
          />
        </Drawing>
      </Animated.View>
    </View>
  );
}

export default RainbowLoader;

const styles = StyleSheet.create({
  ring: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});

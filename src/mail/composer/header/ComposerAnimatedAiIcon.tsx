import { memo, useEffect, useId } from 'react';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedProps,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { Drawing } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

const POINTER = 'M10.6 10.6l9.6 3.5a.5.5 0 0 1 0 .94l-3.9 1.6-1.6 3.9a.5.5 0 0 1-.94 0z';
const RAYS =
  'M8.25 2.5h1.3v3.2h-1.3zM2.6 8.1h3.2v1.3H2.6zM4 4.9l.92-.92 2.26 2.26-.92.92zM4 12.6l2.26-2.26.92.92-2.26 2.26zM10.6 6.24l2.26-2.26.92.92-2.26 2.26z';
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
const TURN = { duration: 4200, easing: Easing.linear };

const MovingGradient = Animated.createAnimatedComponent(LinearGradient);

/** A pointer in whose light all colours go round. */
export const ComposerAnimatedAiIcon = memo(function ComposerAnimatedAiIcon({ size = 28 }: { size?: number }) {
  const { colors, isDark } = useTheme();
  const gradient = useId();
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.value = withRepeat(withTiming(1, TURN), -1);
    return () => cancelAnimation(progress);
  }, [progress]);
  const axis = useAnimatedProps(() => {
    const angle = 2 * Math.PI * progress.value;
    const [dx, dy] = [REACH * Math.cos(angle), REACH * Math.sin(angle)];
    return { x1: CENTER.x - dx, y1: CENTER.y - dy, x2: CENTER.x + dx, y2: CENTER.y + dy };
  });
  return (
    <Drawing width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Defs>
        <MovingGradient id={gradient} gradientUnits="userSpaceOnUse" animatedProps={axis}>
          {STOPS.map(([offset, color]) => (
            <Stop key={offset} offset={offset} stopColor={color} />
          ))}
        </MovingGradient>
      </Defs>
      <Path d={POINTER} stroke={isDark ? colors.staticWhite : colors.iconPrimary} strokeWidth={1.25} />
      <Path d={RAYS} fill={`url(#${gradient})`} />
    </Drawing>
  );
});

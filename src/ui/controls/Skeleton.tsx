import type { ReactNode } from 'react';
import { type DimensionValue, type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useTheme } from '../theme';

const pulse = (from: number, to: number, animationDuration: number) =>
  ({
    animationName: { from: { opacity: from }, to: { opacity: to } },
    animationDuration,
    // Most content arrives before this delay has passed. The animation would only slow it down.
    animationDelay: 300,
    animationFillMode: 'backwards',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  }) as const;

/** On dark surfaces a strong pulse would look like flickering. */
const PULSES = css.create({ default: pulse(0.2, 1, 800), dark: pulse(0.48, 0.82, 1100) });

/** Lets several placeholder shapes pulse together. */
export function Pulse({ style, ...view }: ViewProps) {
  const { variant } = useTheme();
  return <Animated.View {...view} style={[style, PULSES[variant]]} />;
}

interface SkeletonProps extends ViewProps {
  loading?: boolean;
  height?: DimensionValue;
  width?: DimensionValue;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A grey shape in place of content that is still loading. */
export function SkeletonLoader({
  loading = false,
  height = 24,
  width = '100%',
  children,
  style,
  ...view
}: SkeletonProps) {
  const { backgrounds, borders } = useTheme();
  return (
    <View {...view} style={[{ minHeight: height, minWidth: width }, style]}>
      {loading ? (
        <Pulse
          testID="skeleton-loader"
          style={[{ height, width }, backgrounds.skeleton, borders.rounded_4, style]}
        />
      ) : (
        children
      )}
    </View>
  );
}

export default SkeletonLoader;

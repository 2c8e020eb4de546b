import { type LinearGradientProps, LinearGradient as MeasuredGradient } from 'expo-linear-gradient';
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

export type GradientView = ComponentType<LinearGradientProps>;

type Point = readonly [x: number, y: number];

const toPair = (point: LinearGradientProps['start'], fallback: Point): Point =>
  !point ? fallback : 'x' in point ? [point.x, point.y] : point;

/**
 * In degrees, as CSS counts them. NaN for a slanting gradient in a view without a fixed size: its angle depends on that
 * size.
 */
function getAngle({ start, end, style }: LinearGradientProps): number {
  const [left, top] = toPair(start, [0, 0]);
  const [right, bottom] = toPair(end, [0, 1]);
  const isSlanting = left !== right && top !== bottom;
  const { width, height } = isSlanting ? StyleSheet.flatten(style) : { width: 1, height: 1 };
  return 90 + (Math.atan2(Number(height) * (bottom - top), Number(width) * (right - left)) * 180) / Math.PI;
}

/**
 * In a browser the library measures every view and draws it twice, even when nothing depends on the size. Each row of a
 * list has a gradient in its avatar, so CSS draws them where it can.
 */
export const LinearGradient: GradientView = (props) => {
  const { colors, locations, start, end, dither, style, ...view } = props;
  const angle = getAngle(props);
  if (Number.isNaN(angle) || colors.some((color) => typeof color !== 'string')) {
    return <MeasuredGradient {...props} />;
  }
  const stops = colors.map((color, place) =>
    locations ? `${String(color)} ${100 * locations[place]!}%` : color,
  );
  const gradient: object = { backgroundImage: `linear-gradient(${angle}deg, ${stops.join()})` };
  return <View {...view} style={[style, gradient]} />;
};

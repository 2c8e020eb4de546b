import type { LinearGradientProps } from 'expo-linear-gradient';

type GradientColors = LinearGradientProps['colors'];
type GradientColor = GradientColors[number];

const NOTHING: GradientColors = ['transparent', 'transparent'];

export const isGradientColor = (color: unknown): color is GradientColor =>
  (typeof color === 'string' && color !== '') || typeof color === 'number';

/** The phone's gradient view crashes the application if it gets fewer than two colours or an empty one. */
export function getGradientColors(colors: unknown): GradientColors {
  const [first, second, ...rest] = Array.isArray(colors) ? colors.filter(isGradientColor) : [];
  if (first === undefined) return NOTHING;
  return [first, second ?? first, ...rest];
}

/** Returns undefined if a location is missing or no number. The colours are then spread evenly. */
export function getGradientLocations(locations: unknown, count: number) {
  const isUsable = Array.isArray(locations) && locations.length === count && locations.every(Number.isFinite);
  return isUsable ? (locations as unknown as readonly [number, number, ...number[]]) : undefined;
}

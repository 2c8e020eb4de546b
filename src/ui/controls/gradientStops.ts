import type { LinearGradientProps } from 'expo-linear-gradient';

type GradientColors = LinearGradientProps['colors'];
type GradientColor = GradientColors[number];

const NOTHING: GradientColors = ['transparent', 'transparent'];

export const isGradientColor = (color: unknown): color is GradientColor =>
  (typeof color === 'string' && color !== '') || typeof color === 'number';

/** The platform's gradient takes the application down when it gets fewer than two colours or a hole among them. */
export function getGradientColors(colors: unknown): GradientColors {
  const [first, second, ...rest] = Array.isArray(colors) ? colors.filter(isGradientColor) : [];
  if (first === undefined) return NOTHING;
  return [first, second ?? first, ...rest];
}

/** Without places the colours are spread evenly; so they are when a place is missing or is no number. */
export function getGradientLocations(locations: unknown, count: number) {
  const isUsable = Array.isArray(locations) && locations.length === count && locations.every(Number.isFinite);
  return isUsable ? (locations as unknown as readonly [number, number, ...number[]]) : undefined;
}

/*
 * Cleans up colours and locations before they reach the platform's gradient, so callers may pass
 * incomplete lists. All other properties go through unchanged.
 */
import type { LinearGradientProps, LinearGradient as LinearGradientView } from 'expo-linear-gradient';
import { type Ref, useMemo } from 'react';
import { LinearGradient } from '@/platform/gradient';
import { getGradientColors, getGradientLocations } from './gradientStops';

interface SafeLinearGradientProps extends Omit<LinearGradientProps, 'colors' | 'locations'> {
  colors?: readonly (string | number | null | undefined)[];
  locations?: readonly number[] | null;
  ref?: Ref<LinearGradientView>;
}

/** From the upper left to the lower right. */
export const DIAGONAL = { start: { x: 0, y: 0 }, end: { x: 1, y: 1 } };

/** A linear gradient that also works with missing or invalid colours. */
export function SafeLinearGradient({ colors, locations, ...view }: SafeLinearGradientProps) {
  // Colours come first, because locations must match the number that is left. With 'red', '' and
  // 'blue' at 0, 0.5 and 1, two colours remain, so the three locations are dropped.
  const stops = useMemo(() => {
    const usable = getGradientColors(colors);
    return { colors: usable, locations: getGradientLocations(locations, usable.length) };
  }, [colors, locations]);
  return <LinearGradient {...view} {...stops} />;
}

export default SafeLinearGradient;

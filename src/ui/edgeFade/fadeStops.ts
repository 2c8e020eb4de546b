export type FadeEdge = 'top' | 'bottom';

const STEPS = 10;

const toHexByte = (share: number) =>
  Math.round(share * 255)
    .toString(16)
    .padStart(2, '0');

/**
 * The stops of a gradient from clear to opaque. They follow a smoothstep, so that no line is visible at either end.
 */
export function getFadeStops(color: string, edge: FadeEdge): { color: string; location: number }[] {
  return Array.from({ length: STEPS + 1 }, (_, step) => {
    const location = step / STEPS;
    const rise = location * location * (3 - 2 * location);
    return { color: color + toHexByte(edge === 'bottom' ? rise : 1 - rise), location };
  });
}

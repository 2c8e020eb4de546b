export type FadeEdge = 'top' | 'bottom';

const STEPS = 10;

const toHexByte = (share: number) =>
  Math.round(share * 255)
    .toString(16)
    .padStart(2, '0');

/** From clear to opaque along a smoothstep, so that neither end of the band shows as a line. */
export function getFadeStops(color: string, edge: FadeEdge): { color: string; location: number }[] {
  return Array.from({ length: STEPS + 1 }, (_, step) => {
    const location = step / STEPS;
    const rise = location * location * (3 - 2 * location);
    return { color: color + toHexByte(edge === 'bottom' ? rise : 1 - rise), location };
  });
}

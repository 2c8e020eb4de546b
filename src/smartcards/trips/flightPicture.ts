/**
 * The geometry of a flight's route, drawn as a shallow arc. Angles are in degrees, clockwise from the top of its
 * circle.
 */

export const PICTURE = { width: 184, height: 54, canvasHeight: 28 } as const;
export const PLANE_BOX = 16;

const CENTER_X = 92;
const CENTER_Y = 221.5;
export const RADIUS = 220;
const START_DEG = -22.45;
const SWEEP_DEG = 44.9;
const DEG_PER_RADIAN = 180 / Math.PI;
/** The gap between the plane and the line in front of it. */
const LINE_LEAD_DEG = (12 / RADIUS) * DEG_PER_RADIAN;
const LINE_END_DEG = Math.asin(91 / RADIUS) * DEG_PER_RADIAN;

export function pointAt(deg: number): { x: number; y: number } {
  'worklet';
  const radians = deg / DEG_PER_RADIAN;
  return { x: CENTER_X + RADIUS * Math.sin(radians), y: CENTER_Y - RADIUS * Math.cos(radians) };
}

export const DESTINATION = pointAt(LINE_END_DEG);

/** The angle of the plane after the share `flown` of its route, from 0 to 1. */
export function getPlaneAngle(flown: number): number {
  'worklet';
  return START_DEG + SWEEP_DEG * flown;
}

/** The rest of the route as SVG path data; empty at the end. */
export function writeRouteAhead(flown: number): string {
  'worklet';
  const start = getPlaneAngle(flown) + LINE_LEAD_DEG;
  if (start >= LINE_END_DEG) return '';
  const { x, y } = pointAt(start);
  return `M${x} ${y}A${RADIUS} ${RADIUS} 0 0 1 ${DESTINATION.x} ${DESTINATION.y}`;
}

import { type Color, parseColor } from './mailColors';

/** Notations that `parseColor` knows. What it refuses of them is transparent. */
const KNOWN = /^(?:rgb|#|transparent$|currentcolor$|$)/i;

let canvas: CanvasRenderingContext2D | null | undefined;

/** Draws a point and reads its colour. */
function drawColor(text: string): Color | undefined {
  canvas ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true });
  if (!canvas) return undefined;
  canvas.clearRect(0, 0, 1, 1);
  canvas.fillStyle = text;
  canvas.fillRect(0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0, opacity = 0] = canvas.getImageData(0, 0, 1, 1).data;
  return opacity < 3 ? undefined : { red, green, blue, alpha: opacity / 255 };
}

const drawn = new Map<string, Color | undefined>();

/**
 * Reads a computed colour in any notation, such as `oklch(…)` or `color(srgb …)`. Undefined if it is transparent. Runs
 * inside the message's page.
 */
export function readColor(text: string): Color | undefined {
  if (KNOWN.test(text)) return parseColor(text);
  if (!drawn.has(text)) drawn.set(text, drawColor(text));
  return drawn.get(text);
}

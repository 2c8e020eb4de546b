import { getContrast, parseColor } from '../../html/mailColors';
import type { EmailBridgeOptions } from '../types';

/** Of a dark ground to the application's light one, or the other way round. */
const OTHER_GROUND_CONTRAST = 2;
const OWN_GROUND_PADDING = '4px 12px';

/** Lays the application's surface below the letter, or leaves it the ground that it brings. */
export function layGround(options: EmailBridgeOptions): void {
  const { body, documentElement: root } = document;
  const { backgroundColor, bodyPadding = '0', bodyColor } = options;
  // The page itself doesn't scroll. The body may hold more than its own height: what stands at a fixed place adds nothing to it.
  Object.assign(body.style, { margin: '0', padding: bodyPadding, overflow: 'visible' });
  root.style.overflow = 'hidden';
  if (keepsOwnGround(options)) {
    root.setAttribute('data-vorlix-ground', 'own');
    // Then the body's reaches to the ends of the view.
    const { color, hasPicture } = readGround(body);
    if (color || hasPicture) root.style.background = 'none';
    if (bodyPadding === '0') body.style.padding = OWN_GROUND_PADDING;
  } else {
    body.style.background = backgroundColor;
    root.style.background = backgroundColor;
    if (bodyColor) body.style.color = bodyColor;
  }
}

/** Whether the letter stands on a ground of its own that makes its text readable: light text needs the dark one below it. */
function keepsOwnGround({ keepsGround, backgroundColor }: EmailBridgeOptions): boolean {
  const surface = parseColor(backgroundColor);
  if (!keepsGround || !surface) return false;
  return [document.body, document.documentElement].some((element) => {
    const { color, hasPicture } = readGround(element);
    return hasPicture || (color && getContrast(color, surface) > OTHER_GROUND_CONTRAST);
  });
}

function readGround(element: Element) {
  const { backgroundColor, backgroundImage } = getComputedStyle(element);
  return { color: parseColor(backgroundColor), hasPicture: backgroundImage !== 'none' };
}

import { getContrast, parseColor } from '../../html/mailColors';
import type { EmailBridgeOptions } from '../types';

/** From this contrast to the application's surface on, the letter's own ground is kept. */
const OTHER_GROUND_CONTRAST = 2;
const OWN_GROUND_PADDING = '4px 12px';

/** Gives the letter the application's surface as its ground, or keeps its own one. */
export function layGround(options: EmailBridgeOptions): void {
  const { body, documentElement: root } = document;
  const { backgroundColor, bodyPadding = '0', bodyColor } = options;
  // The page itself doesn't scroll. The body's overflow stays visible, since elements with a fixed place don't add to its height.
  Object.assign(body.style, { margin: '0', padding: bodyPadding, overflow: 'visible' });
  root.style.overflow = 'hidden';
  if (keepsOwnGround(options)) {
    root.setAttribute('data-vorlix-ground', 'own');
    // Without a ground of the root, the browser extends the body's to the whole view.
    const { color, hasPicture } = readGround(body);
    if (color || hasPicture) root.style.background = 'none';
    if (bodyPadding === '0') body.style.padding = OWN_GROUND_PADDING;
  } else {
    body.style.background = backgroundColor;
    root.style.background = backgroundColor;
    if (bodyColor) body.style.color = bodyColor;
  }
}

/** Whether the letter needs its own ground: its light text is readable on that dark one only. */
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

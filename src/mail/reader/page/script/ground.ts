import { readColor } from '../../html/drawnColors';
import { getContrast } from '../../html/mailColors';
import type { EmailBridgeOptions } from '../types';

/** A background with at least this contrast to the application's surface is kept. */
const OTHER_GROUND_CONTRAST = 2;
const OWN_GROUND_PADDING = '4px 12px';

/** Gives the page the background of the application, or keeps the sender's. */
export function layGround(options: EmailBridgeOptions): void {
  const { body, documentElement: root } = document;
  const { backgroundColor, bodyPadding = '0', bodyColor } = options;
  // The page itself doesn't scroll. The body's overflow stays visible, because elements with a fixed position don't add
  // to its height.
  Object.assign(body.style, { margin: '0', padding: bodyPadding, overflow: 'visible' });
  root.style.overflow = 'hidden';
  if (keepsOwnGround(options)) {
    root.setAttribute('data-vorlix-ground', 'own');
    // Without a background of the root, the browser extends that of the body to the whole view.
    const { color, hasPicture } = readGround(body);
    if (color || hasPicture) root.style.background = 'none';
    if (bodyPadding === '0') body.style.padding = OWN_GROUND_PADDING;
  } else {
    body.style.background = backgroundColor;
    root.style.background = backgroundColor;
    if (bodyColor) body.style.color = bodyColor;
  }
}

/** Whether the message needs the sender's background, because its light text is readable only on that. */
function keepsOwnGround({ keepsGround, backgroundColor }: EmailBridgeOptions): boolean {
  const surface = readColor(backgroundColor);
  if (!keepsGround || !surface) return false;
  return [document.body, document.documentElement].some((element) => {
    const { color, hasPicture } = readGround(element);
    return hasPicture || (color && getContrast(color, surface) > OTHER_GROUND_CONTRAST);
  });
}

function readGround(element: Element) {
  const { backgroundColor, backgroundImage } = getComputedStyle(element);
  return { color: readColor(backgroundColor), hasPicture: backgroundImage !== 'none' };
}

import { LINK_COLOR } from '@/html/linkStyle';
import { readColor } from '../../html/drawnColors';
import { getContrast, writeColor } from '../../html/mailColors';
import { findGround } from './seenText';

const LEAST_CONTRAST = 3;

/**
 * Links without a colour of their own have that of the application. On a coloured box, where it may be invisible, they
 * take the colour of the text around them.
 */
export function fitLinkColors(): void {
  const usual = getComputedStyle(document.documentElement).getPropertyValue('--text-link');
  const own = [LINK_COLOR, usual.trim()].map((text) => {
    const color = readColor(text);
    return color && writeColor(color);
  });
  for (const link of Array.from(document.links)) {
    const color = readColor(getComputedStyle(link).color);
    if (!color || !own.includes(writeColor(color))) continue;
    const ground = findGround(link);
    if (ground && getContrast(color, ground) < LEAST_CONTRAST) {
      link.style.setProperty('color', 'inherit', 'important');
    }
  }
}

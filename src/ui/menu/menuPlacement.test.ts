/*
 * Checks where a menu goes for anchors near different edges, for menus too long for either side
 * and for a missing anchor.
 */
import { expect, test } from 'vitest';
import { MENU_WIDTH, placeMenu } from './menuPlacement';

const room = { width: 392, height: 850, top: 24, bottom: 34 };
/**
 * The lowest edge a menu may reach: 804, above the safe area and the margin.
 */
const lowest = 850 - 34 - 12;

test.each([
  ['below a button at the top left', { x: 16, y: 60, width: 44, height: 44 }, 200, 16, 110, 'top left'],
  [
    'its right edge under a button on the right',
    { x: 332, y: 60, width: 44, height: 44 },
    200,
    376 - MENU_WIDTH,
    110,
    'top right',
  ],
  ['above a button at the bottom', { x: 16, y: 780, width: 44, height: 44 }, 200, 16, 574, 'bottom left'],
  [
    'over its button when neither side has the room',
    { x: 16, y: 400, width: 44, height: 44 },
    600,
    16,
    lowest - 600,
    'top left',
  ],
  [
    'from edge to edge when it is longer than the window',
    { x: 16, y: 400, width: 44, height: 44 },
    2000,
    16,
    36,
    'top left',
  ],
  ['in the corner without an anchor', { x: 0, y: 0, width: 0, height: 0 }, 100, 12, 36, 'top left'],
])('a menu opens %s', (_, anchor, height, left, top, transformOrigin) => {
  // The highest edge is 24 + 12 = 36, so each case allows a height of 768. Above the bottom
  // button, the top is 780 - 6 - 200 = 574.
  expect(placeMenu(anchor, height, room)).toEqual({ left, top, maxHeight: lowest - 36, transformOrigin });
});

import type { MenuAnchor } from './types';

export const MENU_WIDTH = 256;
/** The space between the menu and the window's edges, and between the menu and its control. */
export const MARGIN = 12;
const GAP = 6;

interface Room {
  width: number;
  height: number;
  /** The limits of the safe area. */
  top: number;
  bottom: number;
}

interface MenuPlace {
  left: number;
  top: number;
  maxHeight: number;
  /** The corner from which the menu grows. */
  transformOrigin: string;
}

/** Places the menu below its control if it fits there, otherwise above it, otherwise wherever the window has space. */
export function placeMenu(anchor: MenuAnchor, menuHeight: number, room: Room): MenuPlace {
  const highest = room.top + MARGIN;
  const lowest = room.height - room.bottom - MARGIN;
  const maxHeight = lowest - highest;
  const height = Math.min(menuHeight, maxHeight);

  const below = anchor.y + anchor.height + GAP;
  const above = anchor.y - GAP - height;
  const isAbove = below + height > lowest && above >= highest;
  const top = Math.max(highest, Math.min(isAbove ? above : below, lowest - height));

  const isRight = anchor.x + anchor.width / 2 > room.width / 2;
  const wished = isRight ? anchor.x + anchor.width - MENU_WIDTH : anchor.x;
  const left = Math.max(MARGIN, Math.min(wished, room.width - MARGIN - MENU_WIDTH));
  return {
    left,
    top,
    maxHeight,
    transformOrigin: `${isAbove ? 'bottom' : 'top'} ${isRight ? 'right' : 'left'}`,
  };
}

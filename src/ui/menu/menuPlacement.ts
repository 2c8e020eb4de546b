import type { MenuAnchor } from './types';

export const MENU_WIDTH = 256;
/** Between the menu and the window's edges, and between it and its control. */
export const MARGIN = 12;
const GAP = 6;

interface Room {
  width: number;
  height: number;
  /** The safe area. */
  top: number;
  bottom: number;
}

interface MenuPlace {
  left: number;
  top: number;
  maxHeight: number;
  /** The corner out of which the menu grows. */
  transformOrigin: string;
}

/** Below the control where it fits, else above it, else wherever the window has the room. */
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

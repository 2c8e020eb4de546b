/** Marks the devices whose windows leave room for a column of buttons along one side. None is served today. */
export const IS_IPHONE_DUO: boolean = false;

export interface SideInsets {
  left: number;
  right: number;
}

/** The side of the window where a column of buttons runs, and how far it keeps from the top and bottom edges. */
export interface DuoStrip {
  edge: 'left' | 'right';
  width: number;
  top: number;
  bottom: number;
}

const isNear = (a: number, b: number) => Math.abs(a - b) <= 1;

export function getDuoStrip(width: number, height: number, { left, right }: SideInsets): DuoStrip | null {
  const isWindow = (w: number, h: number) => isNear(width, w) && isNear(height, h);
  if (right > 0) {
    if (isWindow(466, 678)) return { edge: 'right', width: right, top: 170, bottom: 0 };
    if (isWindow(678, 466)) return { edge: 'right', width: right, top: 0, bottom: 82 };
    if (isWindow(951, 669)) return { edge: 'right', width: right, top: 120, bottom: 0 };
  } else if (left > 0 && isWindow(678, 466)) {
    return { edge: 'left', width: left, top: 84, bottom: 0 };
  }
  return null;
}

/** A strip that reaches the bottom edge already keeps the bars there clear of its inset. */
export function getBottomEdgeSideInsets(strip: DuoStrip | null, { left, right }: SideInsets): SideInsets {
  if (strip?.bottom !== 0) return { left, right };
  return strip.edge === 'left' ? { left: 0, right } : { left, right: 0 };
}

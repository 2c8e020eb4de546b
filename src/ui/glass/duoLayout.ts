/** Whether the device's window has space for a column of buttons at one side. No supported device has it today. */
export const IS_IPHONE_DUO: boolean = false;

export interface SideInsets {
  left: number;
  right: number;
}

/** The side of the window that has a column of buttons, and the column's distance from the top and the bottom. */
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

/** If the strip reaches the bottom edge, the bars there need no inset on its side. */
export function getBottomEdgeSideInsets(strip: DuoStrip | null, { left, right }: SideInsets): SideInsets {
  if (strip?.bottom !== 0) return { left, right };
  return strip.edge === 'left' ? { left: 0, right } : { left, right: 0 };
}

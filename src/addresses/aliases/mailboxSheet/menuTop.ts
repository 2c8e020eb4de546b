const GAP = 8;
const MENU_HEIGHT = 162;

interface Extent {
  top: number;
  height: number;
}

/** Where a menu begins within its sheet: below the button that opens it, above it where the sheet ends too soon. */
export function getMenuTop(button: Extent, sheet: Extent): number {
  const above = button.top - sheet.top - MENU_HEIGHT - GAP;
  const below = button.top - sheet.top + button.height + GAP;
  const lowest = Math.max(GAP, sheet.height - MENU_HEIGHT - GAP);
  return Math.min(below + MENU_HEIGHT <= sheet.height ? below : Math.max(GAP, above), lowest);
}

import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { setToastBottomChromeVisible } from '@/ui/toasts';

const routesWithToolbar = new Set<string>([Paths.Main, Paths.Reader]);

/** Toasts stand above the toolbar on the screens that have one. To be called whenever another screen is shown. */
export function clearToolbarOfToasts(): void {
  setToastBottomChromeVisible(routesWithToolbar.has(navigationRef.getCurrentRoute()?.name ?? ''));
}

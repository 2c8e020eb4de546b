import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { createSignal } from '@/platform/signal';
import { setToastBottomChromeVisible } from '@/ui/toasts';

/** A toolbar, or a button that is as high. */
const routesWithToolbar = new Set<string>([
  Paths.Main,
  Paths.Reader,
  Paths.Aliases,
  Paths.CreateAlias,
  Paths.HideMyEmail,
  Paths.Signatures,
  Paths.Autoreply,
  Paths.WorkspaceUsers,
]);

/** Their last buttons lie at the bottom, and no scrolling brings them higher. */
const routesWithLowButtons = new Set<string>([
  Paths.SignIn,
  Paths.SignUp,
  Paths.Recovery,
  Paths.WorkspaceDeleted,
  Paths.Folders,
]);

/** Of the row with "Back" that most screens begin with. */
const PLAIN_HEADER = 52;
/** Some have buttons in a second row: those for a selection, or the one that sends. */
const HIGH_HEADER = 118;
const routesWithHighHeader = new Set<string>([Paths.Main, Paths.Reader, Paths.Composer]);

/** Down to the lowest button at the top of the screen: what is told up there stands below it. */
export const headerHeight = createSignal(PLAIN_HEADER);

export const isBottomTaken = createSignal(false);

/** Toasts cover no button of the screen. To be called whenever another one is shown. */
export function clearButtonsOfToasts(): void {
  const route = navigationRef.getCurrentRoute()?.name ?? '';
  setToastBottomChromeVisible(routesWithToolbar.has(route));
  isBottomTaken.set(routesWithLowButtons.has(route));
  headerHeight.set(routesWithHighHeader.has(route) ? HIGH_HEADER : PLAIN_HEADER);
}

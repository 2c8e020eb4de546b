import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { createSignal } from '@/platform/signal';
import { setToastBottomChromeVisible } from '@/ui/toasts';

/** Screens with a toolbar, or with a button of the same height, at the bottom. */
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

/** Screens whose last buttons are at the bottom and can't be scrolled up. */
const routesWithLowButtons = new Set<string>([
  Paths.SignIn,
  Paths.SignUp,
  Paths.Recovery,
  Paths.CreatePin,
  Paths.BiometrySetup,
  Paths.WorkspaceDeleted,
  Paths.Folders,
]);

/** The height of the row with "Back", with which most screens begin. */
const PLAIN_HEADER = 52;
/** The height of headers with a second row of buttons, as for the selection or for sending. */
const HIGH_HEADER = 118;
const routesWithHighHeader = new Set<string>([Paths.Main, Paths.Reader, Paths.Composer]);

/** The height of the present screen's header. Toasts at the top appear below it. */
export const headerHeight = createSignal(PLAIN_HEADER);

export const isBottomTaken = createSignal(false);

/** Makes toasts keep clear of the screen's buttons. Call it whenever another screen is shown. */
export function clearButtonsOfToasts(): void {
  const route = navigationRef.getCurrentRoute()?.name ?? '';
  setToastBottomChromeVisible(routesWithToolbar.has(route));
  isBottomTaken.set(routesWithLowButtons.has(route));
  headerHeight.set(routesWithHighHeader.has(route) ? HIGH_HEADER : PLAIN_HEADER);
}

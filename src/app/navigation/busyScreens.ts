import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';

/**
 * Screens on which the user may be typing, reading a message, or looking at keys and passwords that are shown only
 * once.
 */
const busyScreens = new Set<string>([
  Paths.Reader,
  Paths.Composer,
  Paths.SignIn,
  Paths.SignUp,
  Paths.Recovery,
  Paths.RecoveryEmail,
  Paths.Account,
  Paths.Security,
  Paths.CreateAlias,
  Paths.EditAlias,
  Paths.HideMyEmail,
  Paths.Signatures,
  Paths.SetAutoreply,
  Paths.WorkspaceCreateMember,
  Paths.WorkspaceMember,
]);

export const getOpenScreens = () => navigationRef.getRootState()?.routes ?? [];
export const isBusy = () => getOpenScreens().some(({ name }) => busyScreens.has(name));

/** Whether only the mailbox is open. Built anew, it would lose its scroll position, selection and search. */
export function isMailboxAlone(): boolean {
  const screens = getOpenScreens();
  return screens.length === 1 && screens[0]!.name === Paths.Main;
}

interface Place {
  routes: { name: string; params?: object }[];
}

let kept: Place | undefined;

/**
 * Remembers the open screens for the next navigator, in case the phone creates a new window, as after a change of the
 * display size. Typed text is lost with the old window or saved in Drafts, so screens from the first one with typed
 * text on are left out.
 */
export function keepPlace(): void {
  const screens = navigationRef.isReady() ? getOpenScreens() : [];
  const end = screens.findIndex(({ name }) => name !== Paths.Reader && busyScreens.has(name));
  const routes = screens.slice(0, end === -1 ? undefined : end).map(({ name, params }) => ({ name, params }));
  kept = routes.length > 0 ? { routes } : undefined;
}

/** Returns the remembered screens once. */
export function takePlace(): Place | undefined {
  const place = kept;
  kept = undefined;
  return place;
}

import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';

/** Where somebody may be typing, reading a letter, or keys and passwords that are shown once. */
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

/** Built anew, its list would begin at the top, and what is selected or searched for would be lost. */
export function isMailboxAlone(): boolean {
  const screens = getOpenScreens();
  return screens.length === 1 && screens[0]!.name === Paths.Main;
}

interface Place {
  routes: { name: string; params?: object }[];
}

let kept: Place | undefined;

/**
 * Of a window that the phone makes anew, as for another display size: the next navigator begins there. What was typed has
 * gone with the old window, or lies in Drafts, so the way ends before the first screen that had some.
 */
export function keepPlace(): void {
  const screens = navigationRef.isReady() ? getOpenScreens() : [];
  const end = screens.findIndex(({ name }) => name !== Paths.Reader && busyScreens.has(name));
  const routes = screens.slice(0, end === -1 ? undefined : end).map(({ name, params }) => ({ name, params }));
  kept = routes.length > 0 ? { routes } : undefined;
}

/** Once. */
export function takePlace(): Place | undefined {
  const place = kept;
  kept = undefined;
  return place;
}

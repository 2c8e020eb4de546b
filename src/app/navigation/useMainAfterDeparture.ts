import { useEffect } from 'react';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';

/** Somebody who is adding an account is on nobody's screen, and may have typed much already. */
const screensOfNobody = new Set<string | undefined>([Paths.SignIn, Paths.SignUp]);

/**
 * For the moment after another account has taken the place of the one on screen: the open screens were the former one's, a
 * message of its, or a draft that would now be sent in another name.
 */
export function leaveFormerScreens(): void {
  if (!canNavigateTo(Paths.Main) || screensOfNobody.has(navigationRef.getCurrentRoute()?.name)) return;
  navigationRef.resetRoot({ index: 0, routes: [{ name: Paths.Main }] });
}

/** An account may leave by a logout, or because its session has ended. */
export function useMainAfterDeparture(): void {
  useEffect(() => onAccountDeparture((who) => who === 'active' && leaveFormerScreens()), []);
}

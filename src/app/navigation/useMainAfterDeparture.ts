import { CommonActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getOpenScreens } from './busyScreens';

/** Of no account that is signed in: here one is added or regained. */
const wizards = new Set<string>([Paths.SignIn, Paths.SignUp, Paths.Recovery]);

/** In front, or below a letter that was opened meanwhile. A new account may hang on what stands there. */
export const isWizardOpen = (): boolean =>
  navigationRef.isReady() && getOpenScreens().some(({ name }) => wizards.has(name));

/**
 * For the moment after another account has taken the place of the one on screen: the open screens were the former one's, a
 * message of its, or a draft that would now be sent in another name.
 */
export function leaveFormerScreens(): void {
  if (!canNavigateTo(Paths.Main)) return;
  if (isWizardOpen()) {
    navigationRef.dispatch((state) => {
      const routes = state.routes.filter(({ name }) => name === Paths.Main || wizards.has(name));
      return CommonActions.reset({ ...state, index: routes.length - 1, routes });
    });
  } else {
    navigationRef.resetRoot({ index: 0, routes: [{ name: Paths.Main }] });
  }
}

/** An account may leave by a logout, or because its session has ended. */
export function useMainAfterDeparture(): void {
  useEffect(() => onAccountDeparture((who) => who === 'active' && leaveFormerScreens()), []);
}

import { CommonActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getOpenScreens } from './busyScreens';

/** Screens that belong to no signed-in account: here the user adds or recovers one. */
const wizards = new Set<string>([Paths.SignIn, Paths.SignUp, Paths.Recovery]);

/**
 * Whether a wizard is open, also below a letter that was opened meanwhile. The user may be creating an account in it.
 */
export const isWizardOpen = (): boolean =>
  navigationRef.isReady() && getOpenScreens().some(({ name }) => wizards.has(name));

/**
 * Closes the screens of the former account when another has become active. They show its messages, and a letter would
 * be sent from the wrong account.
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

/** An account is removed by a logout, or because its session has ended. */
export function useMainAfterDeparture(): void {
  useEffect(() => onAccountDeparture((who) => who === 'active' && leaveFormerScreens()), []);
}

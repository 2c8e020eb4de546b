import { CommonActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';

/** Whoever adds an account or regains one is on nobody's screen, and an account may hang on what stands there. */
const screensOfNobody = new Set<string | undefined>([Paths.SignIn, Paths.SignUp, Paths.Recovery]);

export const isOnScreenOfNobody = (): boolean =>
  navigationRef.isReady() && screensOfNobody.has(navigationRef.getCurrentRoute()?.name);

/**
 * For the moment after another account has taken the place of the one on screen: the open screens were the former one's, a
 * message of its, or a draft that would now be sent in another name.
 */
export function leaveFormerScreens(): void {
  if (!canNavigateTo(Paths.Main)) return;
  if (isOnScreenOfNobody()) {
    navigationRef.dispatch((state) => {
      const routes = state.routes.filter(({ name }) => name === Paths.Main || screensOfNobody.has(name));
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

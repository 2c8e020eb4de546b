import { useEffect } from 'react';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';

/** Somebody who is adding an account is on nobody's screen, and may have typed much already. */
const screensOfNobody = new Set<string | undefined>([Paths.SignIn, Paths.SignUp]);

/**
 * When the account on screen leaves and another takes its place, by a logout or because its session has ended, the
 * open screens were the former one's: a message of its, or a draft that would now be sent in another name.
 */
export function useMainAfterDeparture(): void {
  useEffect(
    () =>
      onAccountDeparture((who) => {
        if (who !== 'active' || !canNavigateTo(Paths.Main)) return;
        if (screensOfNobody.has(navigationRef.getCurrentRoute()?.name)) return;
        navigationRef.resetRoot({ index: 0, routes: [{ name: Paths.Main }] });
      }),
    [],
  );
}

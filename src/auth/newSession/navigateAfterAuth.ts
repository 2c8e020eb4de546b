import { canNavigateTo, navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { AppThunk } from '@/store/state';
import { securitySelectors } from '../lock/securitySelectors';

const SIGN_IN_ROUTES: readonly string[] = [Paths.SignIn, Paths.SignUp, Paths.Recovery];
/** The first sign-in on a device rebuilds the navigator, which takes a few frames. */
const PATIENT_FRAMES = 3;
const LAST_FRAME = 60;

/**
 * Closes the sign-in screens. With another account signed in already, the navigator isn't rebuilt and would keep them.
 */
export const navigateAfterAuth = (): AppThunk<void> => (_dispatch, getState) => {
  let frame = 0;
  const look = () => {
    frame += 1;
    if (frame > LAST_FRAME) {
      console.warn('[Auth] navigateAfterAuth gave up after frames', frame);
      return;
    }
    if (navigationRef.isReady()) {
      const route = navigationRef.getCurrentRoute()?.name;
      if (route !== undefined && !SIGN_IN_ROUTES.includes(route)) return;

      const name = securitySelectors.isSecuritySetupCompleted(getState()) ? Paths.Main : Paths.CreatePin;
      if (frame >= PATIENT_FRAMES && canNavigateTo(name)) {
        navigationRef.resetRoot({ index: 0, routes: [{ name }] });
        return;
      }
    }
    requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
};

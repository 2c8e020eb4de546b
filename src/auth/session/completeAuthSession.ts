import { type AuthSession, userActions } from '@/accounts/authSlice';
import { resetStoreForAccountSwitch } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import type { AppThunk } from '@/store/state';
import { abandonLogouts } from '../signOut/tellLogout';
import { navigateAfterAuth } from './navigateAfterAuth';

export type AuthSessionInput = AuthSession;

/**
 * The one way in: makes the new session's account the active one and leaves the sign-in screens. A session without a
 * user id is kept apart from all other accounts until the service names it. True when it had one.
 */
export const completeAuthSession =
  (session: AuthSessionInput): AppThunk<boolean> =>
  (dispatch, getState) => {
    // Or the next start would finish the logout of the account's former session.
    abandonLogouts(session.userId);
    // Nothing of the account that was on screen may ever show for the new one.
    if (userSelectors.isAuthenticated(getState())) resetStoreForAccountSwitch(dispatch);
    dispatch(userActions.registerAuthSession(session));
    dispatch(userActions.clearUserData());
    dispatch(navigateAfterAuth());
    return Boolean(session.userId);
  };

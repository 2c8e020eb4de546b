import { type AuthSession, userActions } from '@/accounts/authSlice';
import { resetStoreForAccountSwitch } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import type { AppThunk } from '@/store/state';
import { forgetMemberPhrase } from '../invitations/memberPhrase';
import { abandonLogouts } from '../signOut/tellLogout';
import { navigateAfterAuth } from './navigateAfterAuth';

export type AuthSessionInput = AuthSession;

/**
 * Every sign-in ends here: the new session's account becomes the active one, and the sign-in screens close. A session
 * without a user id is kept apart from all other accounts until the service names it. True when it had one.
 */
export const completeAuthSession =
  (session: AuthSessionInput): AppThunk<boolean> =>
  (dispatch, getState) => {
    abandonLogouts(session.userId);
    // The account is activated, here or on another device.
    if (session.mainAddress) forgetMemberPhrase(session.mainAddress);
    // Clears the data of the account that was on screen.
    if (userSelectors.isAuthenticated(getState())) resetStoreForAccountSwitch(dispatch);
    dispatch(userActions.registerAuthSession(session));
    dispatch(userActions.clearUserData());
    dispatch(navigateAfterAuth());
    return Boolean(session.userId);
  };

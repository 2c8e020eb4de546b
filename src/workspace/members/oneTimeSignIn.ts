import { findAccount } from '@/accounts/accountList';
import type { ApiError } from '@/api/types';
import { authApi } from '@/auth/authApi';
import { endAskedSession } from '@/auth/credentials/sentKeys';
import { getDeviceId, getPlatform } from '@/auth/newSession/device';
import type { AppThunk } from '@/store/state';

/**
 * Whether the member's password is still this one-time password; null if the service doesn't answer. No record shows
 * that, so it tries to sign in, which tells nothing if the member's sign-in is locked. Call it only once per change: ten
 * wrong passwords lock the sign-in.
 */
export const isOneTimePasswordOf =
  (
    memberId: string,
    address: string,
    hashedPassword: string,
  ): AppThunk<Promise<boolean | 'unclear' | null>> =>
  async (dispatch, getState) => {
    // The member is also signed in on this device, and a new sign-in would end that session.
    if (findAccount(getState().user.accounts, memberId)) return 'unclear';
    const request = {
      isEnterprise: true as const,
      email: address,
      password: hashedPassword,
      deviceId: await getDeviceId(),
      platform: getPlatform(),
    };
    const { data, error } = await dispatch(authApi.endpoints.login.initiate(request, { track: false }));
    if (data) dispatch(endAskedSession(data));
    if (data) return data.needChangePassword === true;
    const { status } = (error as ApiError | undefined) ?? {};
    if (status === 401) return false;
    return status === 403 ? 'unclear' : null;
  };

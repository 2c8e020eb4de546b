import { findAccount } from '@/accounts/accountList';
import type { ApiError } from '@/api/types';
import { authApi } from '@/auth/authApi';
import { endAskedSession } from '@/auth/credentials/sentKeys';
import { getDeviceId, getPlatform } from '@/auth/newSession/device';
import type { AppThunk } from '@/store/state';

/**
 * Whether the member's password is still this one-time password; null if the service doesn't answer. No record shows
 * that, so it tries to sign in. Call it only once per change: ten wrong passwords lock the member's sign-in.
 */
export const isOneTimePasswordOf =
  (memberId: string, address: string, hashedPassword: string): AppThunk<Promise<boolean | null>> =>
  async (dispatch, getState) => {
    // The member is also signed in on this device, and a new sign-in would end that session.
    if (findAccount(getState().user.accounts, memberId)) return null;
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
    return (error as ApiError | undefined)?.status === 401 ? false : null;
  };

import { findAccount } from '@/accounts/accountList';
import type { ApiError } from '@/api/types';
import { authApi } from '@/auth/authApi';
import { getDeviceId, getPlatform } from '@/auth/session/device';
import { endAskedSession } from '@/auth/session/sentKeys';
import type { AppThunk } from '@/store/state';

/**
 * Whether the member still begins with this one-time password; null when the service doesn't say. No record tells whose
 * password it was that came last, a sign-in does. Ask once only: ten wrong passwords lock the member.
 */
export const isOneTimePasswordOf =
  (memberId: string, address: string, hashedPassword: string): AppThunk<Promise<boolean | null>> =>
  async (dispatch, getState) => {
    // The sign-in would end the session that the member has on this very device.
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

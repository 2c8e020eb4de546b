import { findAccount, isSameSession } from '@/accounts/accountList';
import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { getDeviceId, getSyncedDeviceRegistration } from '@/accounts/pushRegistration';
import { applyLocalLogout } from '@/accounts/resets';
import type { DeviceAccount } from '@/accounts/types';
import { AUTH_URL, USER_URL } from '@/api/endpoints';
import { applyAuthHeaders, getAccountCredentials } from '@/api/pipeline/authHeaders';
import { type ApiRequest, prepareRequest, sendRequest } from '@/api/pipeline/request';
import { refreshAuthSession } from '@/api/session';
import type { ApiError, DeviceRegistration } from '@/api/types';
import { BASE_URL } from '@/deployment/environment';
import type { AppThunk, StoreAccess, StoreState } from '@/store/state';
import { noteLogout } from './untoldLogouts';

const REQUEST_TIMEOUT_MS = 15_000;

function reportUntold(error: unknown): void {
  console.warn('[Accounts] The service could not be told:', error);
}

/** Speaks for the given account, whichever is active. Gives the failure, if any, and that within seconds. */
async function sendFor(account: DeviceAccount, request: ApiRequest): Promise<ApiError | undefined> {
  const { error } = await sendRequest(prepareRequest(request), {
    baseUrl: BASE_URL,
    prepareHeaders: (headers) => applyAuthHeaders(headers, getAccountCredentials(account)),
    timeoutMs: REQUEST_TIMEOUT_MS,
  });
  if (error) reportUntold(error);
  return error;
}

/** Turns the account's push messages to this device on or off; never fails. Without a push token there are none. */
export async function setAccountPushRegistration(account: DeviceAccount, enabled: boolean): Promise<void> {
  try {
    const registration = getSyncedDeviceRegistration();
    if (!registration) return;
    const body: DeviceRegistration = {
      deviceId: await getDeviceId(),
      token: registration.token,
      platform: 'android',
      notifications: { enabled },
    };
    await sendFor(account, { url: USER_URL.PUT_DEVICE, method: 'PUT', body });
  } catch (error) {
    reportUntold(error);
  }
}

/**
 * Ends the session at the service as well, unless the user signs in anew meanwhile. The cookie may have run out while
 * the account was in the background, so it is renewed first; when that is refused, only an account with a token of its
 * own can still speak.
 */
async function endSession(
  account: DeviceAccount,
  { getState }: Pick<StoreAccess, 'getState'>,
): Promise<void> {
  const { userId } = account;
  // Until the service has heard of it, or the application is killed before.
  noteLogout(userId, false);
  const isRenewed = await refreshAuthSession(userId).catch(() => null);
  if (isRenewed === false && !account.accessToken) return noteLogout(userId, true);
  if (isReplaced(account, getState())) return;
  await setAccountPushRegistration(account, false);
  if (isReplaced(account, getState())) return;
  const request = { url: AUTH_URL.POST_LOGOUT, method: 'POST', body: { sessions: [] } };
  noteLogout(userId, (await sendFor(account, request)) === undefined);
}

/** By a session that the user has begun since. */
function isReplaced(account: DeviceAccount, { user }: Pick<StoreState, 'user'>): boolean {
  const present = findAccount(user.accounts, account.userId);
  return present !== undefined && !isSameSession(account, present);
}

const PATIENCE_MS = 3000;

/** Whoever leaves over a dead network is not kept waiting: the work goes on by itself. */
export async function waitPatiently(work: PromiseLike<unknown>): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const patience = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, PATIENCE_MS);
  });
  await Promise.race([work, patience]);
  clearTimeout(timer);
}

/** Signs out an account that is not on screen. */
export function logoutInactiveAccount(userId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { accounts, activeUserId } = getState().user;
    const account = findAccount(accounts, userId);
    if (!userId || !account || userId === activeUserId) return;
    await waitPatiently(endSession(account, { getState }));
    if (!isReplaced(account, getState())) applyLocalLogout(dispatch, [userId], { getState });
  };
}

/** Tells the service of a logout that it could not hear of at the time. */
export function finishLogout(userId: string): AppThunk<Promise<void>> {
  return (_dispatch, getState) => endSession({ userId, isEnterpriseUser: false, addedAt: 0 }, { getState });
}

/** Names the account whose password was reset, or whose organisation was deleted. */
export interface ResetAccountRef {
  /** May be empty; then the login name decides. */
  userId: string;
  /** As `normalizeLoginInput` gives it. */
  username: string;
}

/** By login name only personal accounts are found: a member's name may exist in every organisation. */
export function findResetAccount(
  accounts: readonly DeviceAccount[],
  { userId, username }: ResetAccountRef,
): DeviceAccount | undefined {
  if (userId) return findAccount(accounts, userId);
  if (!username) return undefined;
  return accounts.find(
    (account) =>
      account.userId !== '' &&
      !account.isEnterpriseUser &&
      normalizeLoginInput(account.mainAddress) === username,
  );
}

/** Keeps push messages from the account while its password changes. Gives the way back, for when that fails. */
export function pauseResetAccountPush(ref: ResetAccountRef): AppThunk<Promise<() => void>> {
  return async (_dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (!account) return () => {};
    const pausing = setAccountPushRegistration(account, false);
    await waitPatiently(pausing);
    // Sent at once, "on" could arrive before a slow "off" and be undone by it.
    return () => void pausing.then(() => setAccountPushRegistration(account, true));
  };
}

export type ResetAccountOutcome = 'not-on-device' | 'removed' | 'signed-out' | 'switched';

/** Takes the account off the device: its old session is worth nothing any more. */
export function dropResetAccount(ref: ResetAccountRef): AppThunk<ResetAccountOutcome> {
  return (dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (!account) return 'not-on-device';
    const result = applyLocalLogout(dispatch, [account.userId], { getState });
    if (result.loggedOutCompletely) return 'signed-out';
    return result.switchedAccount ? 'switched' : 'removed';
  };
}

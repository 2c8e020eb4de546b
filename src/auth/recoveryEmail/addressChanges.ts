import { guardAccount, NO_ACCOUNT } from '@/accounts/accountGuard';
import { type Change, type ChangeEnd, carryOut } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { PASSWORD } from '../credentials/newPassword';
import type { RecoveryEmailRecord } from '../types';
import { userApi } from '../userApi';
import { parseRecoveryEmailError } from './recoveryEmailErrors';
import { RESEND_COOLDOWN_SECONDS } from './resendCooldown';

/** How a change of a recovery address is sent, and how to find out whether the service has made it. */
export type AddressChange = Pick<Change<unknown>, 'send' | 'holds' | 'whenRepeated'>;

type Exchange = PromiseLike<{ error?: unknown }>;

/** Null when no answer came. */
type ReadStatus = () => Promise<RecoveryEmailRecord | null>;

export interface AddressOwner {
  login: string;
  /** False for a new account that isn't signed in yet. Its answers then count whichever account is on screen. */
  isOnScreen: boolean;
  readStatus: ReadStatus;
}

export const changeAddress = (
  { login, isOnScreen, readStatus }: AddressOwner,
  change: AddressChange,
): Promise<ChangeEnd> =>
  carryOut({
    ...change,
    subjects: [`recovery address of ${login}`, ...(isOnScreen ? [PASSWORD] : [])],
    guard: isOnScreen ? guardAccount() : NO_ACCOUNT,
    // An answer updates the store. Without one the status is read.
    whenDone: (answer) => answer ?? readStatus(),
  });

/** The status for the account on screen; null when no answer came. */
export const askRecoveryStatus =
  (): AppThunk<Promise<RecoveryEmailRecord | null>> => async (dispatch, getState) => {
    const read = () => dispatch(userApi.endpoints.getRecoveryEmailStatus.initiate(undefined, ASK_SERVICE));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data : null;
  };

/** Within this time the service refuses a second code. Later it would mail one, which makes the first invalid. */
const REFUSED_AGAIN_MS = 50_000;
/** Two requests may need this much more or less time to the service. */
const TRAVEL_MS = 1000;

const isCooldown = (error: unknown): boolean => parseRecoveryEmailError(error).kind === 'cooldown';

/**
 * Asks the service to mail a code. If the answer is lost, only the same request can tell whether that was done: the
 * service then answers "Cooldown active". It also mails the code if the first request never arrived. `isOwnCode` tells
 * whether the code that the service has mailed within the last minute is the wanted one.
 */
export function mailCode(
  request: () => Exchange,
  isOwnCode: (cooldown: ApiError, elapsedMs: number) => Promise<boolean | null> = async () => true,
): AddressChange {
  let sentAt = 0;
  return {
    send: () => {
      sentAt = Date.now();
      return request();
    },
    holds: async (failure) => {
      const elapsedMs = Date.now() - sentAt;
      if (elapsedMs >= REFUSED_AGAIN_MS && !isCooldown(failure)) return 'unclear';
      const { error } = (await request()) as { error?: ApiError };
      if (!error) return true;
      if (isOutage(error)) return null;
      const isOwn = isCooldown(error) && (await isOwnCode(error, elapsedMs));
      return isOwn === false ? { refusal: error } : isOwn;
    },
  };
}

/**
 * Asks for a code that proves an address. Another device, or this one before it was started again, may just have had a
 * code mailed to another address.
 */
export const mailAddressCode = (
  request: () => Exchange,
  { email, readStatus }: { email: string; readStatus: ReadStatus },
): AddressChange => ({
  ...mailCode(request, async (cooldown, elapsedMs) => {
    const record = await readStatus();
    if (record?.status !== 'verified') {
      return record && record.status === 'not_verified' && record.email === email;
    }
    // While the account has a verified address, the status doesn't show the one that waits for its code. The wait that
    // the service names tells when it has mailed the code: before this request was sent, or after.
    const { retryAfterSeconds = 0 } = parseRecoveryEmailError(cooldown);
    const codeAgeMs = (RESEND_COOLDOWN_SECONDS - retryAfterSeconds) * 1000;
    return codeAgeMs >= 0 && codeAgeMs <= elapsedMs + TRAVEL_MS;
  }),
  whenRepeated: ['Cooldown active'],
});

/** Sends the code that proves an address. */
export const proveAddress = (
  verify: () => Exchange,
  address: string,
  readStatus: ReadStatus,
): AddressChange => ({
  send: verify,
  holds: async () => {
    const record = await readStatus();
    return record && record.status === 'verified' && record.email === address;
  },
  whenRepeated: ['No pending verification'],
});

export const removeAddress = (remove: () => Exchange, readStatus: ReadStatus): AddressChange => ({
  send: remove,
  holds: async () => {
    const record = await readStatus();
    return record && record.status === 'not_set';
  },
  whenRepeated: ['No verified recovery email'],
});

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

const isCooldown = (error: unknown): boolean => parseRecoveryEmailError(error).kind === 'cooldown';

/**
 * Repeats a request for a code to find out whether one was mailed: then the service answers "Cooldown active". Null
 * when no answer came.
 */
async function isCodeSent(request: () => Exchange): Promise<boolean | null> {
  const { error } = await request();
  if (!error || isCooldown(error)) return true;
  return isOutage(error as ApiError) ? null : false;
}

/**
 * Asks the service to mail a code. If the answer is lost, only the same request can tell whether that was done. It also
 * mails the code if the first request never arrived.
 */
export function mailCode(request: () => Exchange): AddressChange {
  let sentAt = 0;
  return {
    send: () => {
      sentAt = Date.now();
      return request();
    },
    holds: async () => (Date.now() - sentAt < REFUSED_AGAIN_MS ? isCodeSent(request) : 'unclear'),
  };
}

/** Asks for a code that proves an address. Here the status can tell which address waits for its code. */
export function mailAddressCode(
  request: () => Exchange,
  { email, resend, readStatus }: { email: string; resend: () => Exchange; readStatus: ReadStatus },
): AddressChange {
  const mailing = mailCode(request);
  return {
    ...mailing,
    holds: async (failure, isSettled) => {
      if (!isCooldown(failure)) return mailing.holds(failure, isSettled);
      const record = await readStatus();
      // While the account has a verified address, the status doesn't show a new one that waits for its code. Asking for
      // the code again tells: the service refuses if no address waits.
      if (record?.status === 'verified') return isCodeSent(resend);
      return record && record.status === 'not_verified' && record.email === email;
    },
    whenRepeated: ['Cooldown active'],
  };
}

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

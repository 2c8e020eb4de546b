import { guardAccount, NO_ACCOUNT } from '@/accounts/accountGuard';
import { ANEW, askAfterChange } from '@/api/anew';
import { type Change, type ChangeEnd, carryOut } from '@/api/changes';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { PASSWORD } from '../session/newPassword';
import type { RecoveryEmailRecord } from '../types';
import { userApi } from '../userApi';
import { parseRecoveryEmailError } from './recoveryEmailErrors';

/** How a change of a recovery address is sent, and how the service tells what became of it. */
export type AddressChange = Pick<Change<unknown>, 'send' | 'holds' | 'whenRepeated'>;

type Exchange = PromiseLike<{ error?: unknown }>;

/** Null when no answer came. */
type ReadStatus = () => Promise<RecoveryEmailRecord | null>;

export interface AddressOwner {
  login: string;
  /** False for an account that is not signed in yet: whatever becomes of the one on screen, its answers count. */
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
    // An answer tells the store by itself.
    whenDone: (answer) => answer ?? readStatus(),
  });

/** Of the account on screen. */
export const askRecoveryStatus =
  (): AppThunk<Promise<RecoveryEmailRecord | null>> => async (dispatch, getState) => {
    const read = () => dispatch(userApi.endpoints.getRecoveryEmailStatus.initiate(undefined, ANEW));
    const { isSuccess, data } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data : null;
  };

/** Within this time the service refuses a second code. Later it would mail one, and the first would be void. */
const REFUSED_AGAIN_MS = 50_000;

const isCooldown = (error: unknown): boolean => parseRecoveryEmailError(error).kind === 'cooldown';

/** After a request for a code: "Cooldown active" is told to whoever has been sent one. Null when no answer came. */
async function isCodeSent(request: () => Exchange): Promise<boolean | null> {
  const { error } = await request();
  if (!error || isCooldown(error)) return true;
  return isOutage(error as ApiError) ? null : false;
}

/**
 * Has a code mailed. Nothing at the service tells whether that was done but the same request once more, which has it mailed if
 * the first never arrived.
 */
export function mailCode(request: () => Exchange): AddressChange {
  let sentAt = 0;
  return {
    send: () => {
      sentAt = Date.now();
      return request();
    },
    holds: async () => Date.now() - sentAt < REFUSED_AGAIN_MS && isCodeSent(request),
  };
}

/** The same, for a code that proves an address. */
export function mailAddressCode(
  request: () => Exchange,
  { email, resend, readStatus }: { email: string; resend: () => Exchange; readStatus: ReadStatus },
): AddressChange {
  const mailing = mailCode(request);
  return {
    ...mailing,
    holds: async (failure, isSettled) => {
      if (!isCooldown(failure)) return mailing.holds!(failure, isSettled);
      const record = await readStatus();
      // A verified address hides from the status what waits for its code. Who waits for none is refused another.
      if (record?.status === 'verified') return isCodeSent(resend);
      return record && record.status === 'not_verified' && record.email === email;
    },
    whenRepeated: ['Cooldown active'],
  };
}

/** Proves an address by the code that was mailed to it. */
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

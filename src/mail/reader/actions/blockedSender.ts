import { guardAccount } from '@/accounts/accountGuard';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import type { BlockedSenderRecord } from '@/addresses/types';
import { ANEW } from '@/api/anew';
import type { AppThunk } from '@/store/state';

/** The service blocks an address exactly as it is written. */
export const findBlockedSender = (
  blocked: readonly BlockedSenderRecord[],
  address: string | undefined,
): BlockedSenderRecord | undefined => blocked.find((sender) => sender.address === address);

/** False when the service refused, or would not say what is blocked now. */
export const unblockSender =
  (senderId: string): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const account = guardAccount(getState);
    const { deleteSenderFromBlacklist, getSenders, getSendersCount } = blacklistApi.endpoints;
    const steps = [
      () => dispatch(deleteSenderFromBlacklist.initiate(senderId, { track: false })),
      () => dispatch(getSenders.initiate(undefined, ANEW)),
      () => dispatch(getSendersCount.initiate(undefined, ANEW)),
    ];
    for (const step of steps) {
      const { error } = await step();
      if (error) return false;
      if (!account.isCurrent()) return true;
    }
    return true;
  };

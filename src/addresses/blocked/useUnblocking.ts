import { tellEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showBlacklistToast, showErrorToast, showInfoToast } from '@/ui/toasts';
import type { BlockedSenderRecord } from '../types';
import { unblockSender } from './changeSender';

/** Unblocks a sender and shows the outcome as a toast. Resolves once the outcome is known. */
export function useUnblocking() {
  const dispatch = useAppDispatch();
  return useStableCallback(async (sender: BlockedSenderRecord) => {
    const end = await dispatch(unblockSender(sender));
    await tellEnd(end, {
      done: () => showBlacklistToast(false),
      failed: () => showErrorToast('Failed to unblock sender'),
      unknown: (say) => showInfoToast(say('the sender was unblocked')),
    });
  });
}

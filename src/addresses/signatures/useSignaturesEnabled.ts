import type { EndTellers } from '@/api/changes';
import { useProfileSwitch } from '@/auth/useProfileSwitch';
import { showErrorToast, showInfoToast } from '@/ui/toasts';

const TELLERS: EndTellers = {
  failed: () => showErrorToast('Failed to update signature settings'),
  unknown: (say) => showInfoToast(say('the signature settings were updated')),
};

/** Whether the account adds signatures, and a function that changes it. */
export const useSignaturesEnabled = () => useProfileSwitch('signaturesEnabled', TELLERS);

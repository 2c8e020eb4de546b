import type { EndTellers } from '@/api/changes';
import { useProfileSwitch } from '@/auth/useProfileSwitch';
import { showErrorToast, showInfoToast } from '@/ui/toasts';
import { resolveSignaturesEnabled } from './signatures';

const TELLERS: EndTellers = {
  failed: () => showErrorToast('Failed to update signature settings'),
  unknown: (say) => showInfoToast(say('the signature settings were updated')),
};

/** Whether the account adds signatures, and a function that changes it. */
export function useSignaturesEnabled(): [boolean, (value: boolean) => Promise<void>] {
  const [isOn, flip] = useProfileSwitch('signaturesEnabled', TELLERS);
  return [resolveSignaturesEnabled(isOn), flip];
}

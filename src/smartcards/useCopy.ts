import { writeClipboard } from '@/platform/clipboard';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showCopyToast } from '@/ui/toasts';

/** Puts a value of a card on the clipboard and says so. */
export function useCopy(): (value: string, message: string) => void {
  const { triggerSuccess } = useHaptics();
  return useStableCallback((value, message) => {
    void writeClipboard(value);
    triggerSuccess();
    showCopyToast(message);
  });
}

import { writeClipboard } from '@/platform/clipboard';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { showCopyToast } from '@/ui/toasts';

/** Copies a value of a card to the clipboard and confirms it with a toast. */
export function useCopy(): (value: string, message: string) => void {
  const { triggerSuccess } = useHaptics();
  return useStableCallback((value, message) => {
    void writeClipboard(value);
    triggerSuccess();
    showCopyToast(message);
  });
}

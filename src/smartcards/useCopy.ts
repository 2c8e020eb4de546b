import { useHaptics, useStableCallback } from '@/ui/hooks';
import { copyText, showCopyToast } from '@/ui/toasts';

/** Copies a value of a card to the clipboard and confirms it with a toast. */
export function useCopy(): (value: string, message: string) => void {
  const { triggerSuccess } = useHaptics();
  return useStableCallback(async (value, message) => {
    if (!(await copyText(value))) return;
    triggerSuccess();
    showCopyToast(message);
  });
}

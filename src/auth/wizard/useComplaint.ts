import { useRef } from 'react';
import { dismissToast, showErrorToast, type ToastId } from '@/ui/toasts';

/** Shows an error toast, and removes it when the user tries again. */
export function useComplaint() {
  const last = useRef<ToastId>(undefined);
  return {
    complain: (text: string) => {
      last.current = showErrorToast(text);
    },
    takeBack: () => dismissToast(last.current),
  };
}

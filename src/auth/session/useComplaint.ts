import { useRef } from 'react';
import { dismissToast, showErrorToast, type ToastId } from '@/ui/toasts';

/** An error toast that the next try takes back: it says nothing about that one. */
export function useComplaint() {
  const last = useRef<ToastId>(undefined);
  return {
    complain: (text: string) => {
      last.current = showErrorToast(text);
    },
    takeBack: () => dismissToast(last.current),
  };
}

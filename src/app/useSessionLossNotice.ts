import { useEffect } from 'react';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { showInfoToast } from '@/ui/toasts';

/** Nobody should go on writing from another account without knowing it, or wonder where all mail has gone. */
export function useSessionLossNotice(): void {
  useEffect(
    () => onSessionLoss((account) => showInfoToast(`${getAccountDisplay(account).address} was signed out`)),
    [],
  );
}

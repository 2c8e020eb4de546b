import { useEffect } from 'react';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { showInfoToast } from '@/ui/toasts';

const READING_MS = 3000;

/**
 * Nobody should go on writing from another account without knowing it, or wonder where all mail has gone. Sessions often
 * end together, and a notice replaces the one before: it names those of that one too.
 */
export function useSessionLossNotice(): void {
  useEffect(() => {
    let onScreen: string[] = [];
    const forget = () => {
      onScreen = [];
    };
    return onSessionLoss((account) => {
      const lost = [...onScreen, getAccountDisplay(account).address];
      showInfoToast(describeLoss(lost), {
        duration: READING_MS * lost.length,
        onAutoClose: forget,
        onDismiss: forget,
      });
      onScreen = lost;
    });
  }, []);
}

function describeLoss(addresses: readonly string[]): string {
  const last = addresses.at(-1);
  if (addresses.length === 1) return `${last} was signed out`;
  return `${addresses.slice(0, -1).join(', ')} and ${last} were signed out`;
}

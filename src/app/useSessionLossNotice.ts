import { useEffect, useState } from 'react';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { useIsCovered } from '@/ui/layers';
import { showInfoToast } from '@/ui/toasts';

const READING_MS = 3000;

/**
 * Nobody should go on writing from another account without knowing it, or wonder where all mail has gone. Sessions often
 * end together, and a notice replaces the one before: it names those of that one too.
 */
export function useSessionLossNotice(): void {
  const [lost, setLost] = useState<readonly string[]>([]);
  useEffect(
    () => onSessionLoss((account) => setLost((before) => [...before, getAccountDisplay(account).address])),
    [],
  );
  const isCovered = useIsCovered();
  useEffect(() => {
    // It would come and go behind the lock page.
    if (isCovered || lost.length === 0) return;
    const forget = () => setLost((current) => (current === lost ? [] : current));
    showInfoToast(describeLoss(lost), {
      duration: READING_MS * lost.length,
      onAutoClose: forget,
      onDismiss: forget,
    });
  }, [isCovered, lost]);
}

function describeLoss(addresses: readonly string[]): string {
  const last = addresses.at(-1);
  if (addresses.length === 1) return `${last} was signed out`;
  return `${addresses.slice(0, -1).join(', ')} and ${last} were signed out`;
}

import { useEffect, useState } from 'react';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { useIsCovered } from '@/ui/layers';
import { showInfoToast } from '@/ui/toasts';

const READING_MS = 3000;

/**
 * Tells the user which accounts were signed out because their sessions have ended. Otherwise the user might write from
 * another account without noticing. Sessions often end together, so a new notice also names the accounts of the one
 * that it replaces.
 */
export function useSessionLossNotice(): void {
  const [lost, setLost] = useState<readonly string[]>([]);
  useEffect(
    () => onSessionLoss((account) => setLost((before) => [...before, getAccountDisplay(account).address])),
    [],
  );
  const isCovered = useIsCovered();
  useEffect(() => {
    // Behind the lock page the user would miss the notice.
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

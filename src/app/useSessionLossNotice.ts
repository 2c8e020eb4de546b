import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { beforeAccountChange } from '@/accounts/accountChange';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { userSelectors } from '@/accounts/userSelectors';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { StoreState } from '@/store/state';
import { useIsCovered } from '@/ui/layers';
import { isCovered as isStateCovered } from '@/ui/layers/covers';
import { showInfoToast, whenUndoEnded } from '@/ui/toasts';

const READING_MS = 3000;

interface Loss {
  address: string;
  /** The session ended behind the lock page. */
  isHidden: boolean;
  /** How many of the account's letters lie on this device alone. */
  letters: number;
}

/**
 * Tells the user which accounts were signed out because their sessions have ended. Otherwise the user might write from
 * another account without noticing. Sessions often end together, so a new notice also names the accounts of the one
 * that it replaces. The lock goes with the last account; whoever holds the phone then must not learn whose it was.
 */
export function useSessionLossNotice(): void {
  const store = useStore<StoreState>();
  const { getState } = store;
  const [lost, setLost] = useState<readonly Loss[]>([]);
  useEffect(() => {
    let isHidden = false;
    const endings = [
      beforeAccountChange(() => {
        isHidden = isStateCovered(getState());
      }),
      onSessionLoss(async (account) => {
        const { address } = getAccountDisplay(account);
        const loss = { address, isHidden: isHidden || isStateCovered(getState()) };
        const [letters] = await Promise.all([getOutbox(store).count(account.userId), whenUndoEnded()]);
        setLost((before) => [...before, { ...loss, letters }]);
      }),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [store, getState]);
  const isCovered = useIsCovered();
  useEffect(() => {
    // Behind the lock page the user would miss the notice.
    if (isCovered || lost.length === 0) return;
    const forget = () => setLost((current) => (current === lost ? [] : current));
    const isNameless = lost.some(({ isHidden }) => isHidden) && !userSelectors.isAuthenticated(getState());
    const letters = lost.reduce((sum, loss) => sum + loss.letters, 0);
    const sentences = [
      isNameless ? 'You were signed out' : describeLoss(lost.map(({ address }) => address)),
      ...(letters > 0 ? [describeLetters(letters)] : []),
    ];
    showInfoToast(sentences.join('. '), {
      duration: READING_MS * (lost.length + sentences.length - 1),
      onAutoClose: forget,
      onDismiss: forget,
    });
  }, [isCovered, lost, getState]);
}

function describeLoss(addresses: readonly string[]): string {
  const last = addresses.at(-1);
  if (addresses.length === 1) return `${last} was signed out`;
  return `${addresses.slice(0, -1).join(', ')} and ${last} were signed out`;
}

const describeLetters = (count: number): string =>
  count === 1
    ? 'The message that isn’t saved yet returns with the next sign-in'
    : `${count} messages that aren’t saved yet return with the next sign-in`;

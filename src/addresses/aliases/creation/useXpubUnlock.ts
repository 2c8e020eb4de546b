/*
 * Links the password gate to `unlockAccountXpub`. A verified password goes to `unlock`, which
 * either continues with `onUnlocked`, stops, or opens the gate again. `unlock` is also returned by
 * itself, for a caller that has the password already.
 */
import type { RefObject } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { AccessGateHandle, AccessRequest } from '../AccessGate';
import { XPUB_UNLOCKS } from './creationHosts';
import { unlockAccountXpub } from './unlockAccountXpub';

interface XpubUnlockOptions {
  place: keyof typeof XPUB_UNLOCKS;
  gate: RefObject<AccessGateHandle | null>;
  texts: Omit<AccessRequest, 'onVerified'>;
  onUnlocked: () => void;
}

/** Derives the key for new addresses. Asks for the password until it is right or the user cancels. */
export function useXpubUnlock({ place, gate, texts, onUnlocked }: XpubUnlockOptions) {
  const dispatch = useAppDispatch();
  const { triggerError } = useHaptics();

  const unlock = async (password: string) => {
    const outcome = await dispatch(unlockAccountXpub(XPUB_UNLOCKS[place], password));
    if (outcome.kind === 'unlocked') return onUnlocked();
    if (outcome.kind === 'left') return;
    triggerError();
    showErrorToast(outcome.text);
    // Passes `unlock` itself as the next callback, so each new attempt takes the same path. Other
    // failures end here, because another password wouldn't help.
    if (outcome.kind === 'wrong-password') gate.current?.askAgain({ ...texts, onVerified: unlock });
  };
  const askAndUnlock = () => gate.current?.ask({ ...texts, onVerified: unlock });
  return { unlock, askAndUnlock };
}

import { useEffect, useRef, useState } from 'react';
import type { AccountGuard } from '@/accounts/accountGuard';
import { type ChangeEnd, type KnownEnd, sayUnknown, waitForEnd } from '@/api/changes';
import { useComplaint } from './useComplaint';
import { useOneAtATime } from './useOneAtATime';
import { makeCredentials, type WalletCredentials } from './walletCredentials';

interface MadeKeys {
  phrase: string;
  password: string;
  keys: WalletCredentials;
}

interface Submission<Answer> {
  phrase: string;
  password: string;
  failureText: string;
  /** "your account was created" */
  whether: string;
  /** `wizard` lasts as long as its screen: whoever has left it is told nothing, and signs in by himself. */
  sendKeys: (keys: WalletCredentials, wizard: AccountGuard) => Promise<ChangeEnd<Answer>>;
}

/**
 * Hands the keys of a phrase and a password to the service. The same phrase and password are sent as the same keys each
 * time: while nobody knows whether the service has taken them, others could lock the user out of an account.
 */
export function useSentKeys() {
  const [progress, setProgress] = useState<'none' | 'sending' | 'unknown'>('none');
  const made = useRef<MadeKeys>(undefined);
  const runOnce = useOneAtATime();
  const { complain, takeBack } = useComplaint();
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const getKeys = async (phrase: string, password: string) => {
    if (made.current?.phrase === phrase && made.current.password === password) return made.current.keys;
    const keys = await makeCredentials(phrase, password);
    made.current = keys ? { phrase, password, keys } : undefined;
    return keys;
  };

  /** Null when nothing was sent: the same is under way already, or the user has been told why not. */
  const submit = <Answer>({
    phrase,
    password,
    failureText,
    whether,
    sendKeys,
  }: Submission<Answer>): Promise<KnownEnd<Answer> | null> =>
    runOnce('keys', async () => {
      takeBack();
      setProgress('sending');
      const keys = await getKeys(phrase, password);
      const wizard = { isCurrent: () => isOpen.current };
      const tellUnknown = () => {
        setProgress('unknown');
        complain(sayUnknown(whether));
      };
      const end = keys && (await waitForEnd(sendKeys(keys, wizard), tellUnknown));
      setProgress('none');
      if (end?.kind === 'done') takeBack();
      if (!end) complain(failureText);
      return end;
    });

  return {
    submit,
    complain,
    /** What the keys are made of may not be changed now. */
    isPending: progress !== 'none',
    /** The service may have taken them. The wizard can be left, but not without a word. */
    isUnknown: progress === 'unknown',
  };
}

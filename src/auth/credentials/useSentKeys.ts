import { useRef, useState } from 'react';
import type { AccountGuard } from '@/accounts/accountGuard';
import { type ChangeEnd, type KnownEnd, type TellUnknown, waitForEnd } from '@/api/changes';
import { useIsOpen } from '@/ui/hooks';
import { useComplaint } from '../wizard/useComplaint';
import { useOneAtATime } from '../wizard/useOneAtATime';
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
  /** Completes the message that the outcome is unknown, such as "your account was created". */
  whether: string;
  /** `wizard` is current while its screen is open. A user who has left it gets no message and signs in later. */
  sendKeys: (keys: WalletCredentials, wizard: AccountGuard) => Promise<ChangeEnd<Answer>>;
}

/**
 * Sends the keys made from a phrase and a password. A second try with the same phrase and password sends the same keys:
 * if the service has taken the first ones, different keys would lock the user out.
 */
export function useSentKeys() {
  const [progress, setProgress] = useState<'none' | 'sending' | 'unknown'>('none');
  const made = useRef<MadeKeys>(undefined);
  const runOnce = useOneAtATime();
  const { complain, takeBack } = useComplaint();
  const isOpen = useIsOpen();

  const getKeys = async (phrase: string, password: string) => {
    if (made.current?.phrase === phrase && made.current.password === password) return made.current.keys;
    const keys = await makeCredentials(phrase, password);
    made.current = keys ? { phrase, password, keys } : undefined;
    return keys;
  };

  /** Null when nothing was sent: a request is still running, or an error was shown. */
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
      const wizard = { isCurrent: isOpen };
      const tellUnknown: TellUnknown = (say) => {
        setProgress('unknown');
        complain(say(whether));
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
    /** The user can't change phrase or password now. */
    isPending: progress !== 'none',
    /** The service may have taken the keys. The user can leave the wizard, but has to confirm it. */
    isUnknown: progress === 'unknown',
  };
}

import { useRef, useState } from 'react';
import { useComplaint } from './useComplaint';
import { useOneAtATime } from './useOneAtATime';
import { makeCredentials, type WalletCredentials } from './walletCredentials';

interface MadeKeys {
  phrase: string;
  password: string;
  keys: WalletCredentials;
}

export type Refusal =
  /** The answer was lost: the service may hold the keys, and only the same ones can tell. */
  { kind: 'unsettled'; text: string } | { kind: 'refused'; text: string };

interface Submission<Outcome> {
  phrase: string;
  password: string;
  failureText: string;
  /** `isUnsettled`: these very keys were sent before, and the answer was lost. */
  sendKeys: (keys: WalletCredentials, isUnsettled: boolean) => Promise<Outcome | Refusal>;
}

/**
 * Hands the keys of a phrase and a password to the service. The same phrase and password are sent as the same keys each
 * time: while nobody knows whether the service has taken them, others could lock the user out of an account.
 */
export function useSentKeys() {
  const [isPending, setPending] = useState(false);
  const [unsettled, setUnsettled] = useState<WalletCredentials | null>(null);
  const made = useRef<MadeKeys>(undefined);
  const runOnce = useOneAtATime();
  const { complain, takeBack } = useComplaint();

  const getKeys = async (phrase: string, password: string) => {
    if (made.current?.phrase === phrase && made.current.password === password) return made.current.keys;
    const keys = await makeCredentials(phrase, password);
    made.current = keys ? { phrase, password, keys } : undefined;
    return keys;
  };

  /** Null where it has failed: the user has been told, and may try again. */
  const submit = <Outcome extends { kind: string }>({
    phrase,
    password,
    failureText,
    sendKeys,
  }: Submission<Outcome>): Promise<Exclude<Outcome, Refusal> | null> =>
    runOnce('keys', async () => {
      takeBack();
      setPending(true);
      const keys = await getKeys(phrase, password);
      const outcome = keys && (await sendKeys(keys, keys === unsettled).catch(reportFailure));
      setPending(false);
      setUnsettled(outcome?.kind === 'unsettled' ? keys : null);
      if (outcome && !isRefusal(outcome)) return outcome as Exclude<Outcome, Refusal>;
      complain(outcome?.text ?? failureText);
      return null;
    });

  return {
    submit,
    complain,
    isPending,
    /** What the keys are made of may not be changed now. */
    isHeld: isPending || unsettled !== null,
  };
}

const isRefusal = (outcome: { kind: string }): outcome is Refusal =>
  outcome.kind === 'unsettled' || outcome.kind === 'refused';

function reportFailure(error: unknown): null {
  console.error('[Auth] The keys could not be sent:', error);
  return null;
}

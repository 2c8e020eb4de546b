import { useRef, useState } from 'react';
import { dismissToast, showErrorToast, type ToastId } from '@/ui/toasts';
import { makeCredentials, type WalletCredentials } from './walletCredentials';

interface Attempt {
  /** Null until they are made. */
  keys: WalletCredentials | null;
  isPending: boolean;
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
 * Hands the keys of a phrase and a password to the service. While nobody knows whether it has taken them, the same ones are
 * sent again: others would lock the user out of an account that exists already.
 */
export function useSentKeys() {
  const [attempt, setAttempt] = useState<Attempt | null>(null);
  const lastComplaint = useRef<ToastId>(undefined);
  const complain = (text: string) => {
    lastComplaint.current = showErrorToast(text);
  };

  const submit = async <Outcome extends { kind: string }>({
    phrase,
    password,
    failureText,
    sendKeys,
  }: Submission<Outcome>): Promise<Exclude<Outcome, Refusal> | null> => {
    if (attempt?.isPending) return null;
    dismissToast(lastComplaint.current);
    const former = attempt?.keys ?? null;
    setAttempt({ keys: former, isPending: true });
    const keys = former ?? (await makeCredentials(phrase, password));
    const outcome = keys && (await sendKeys(keys, former !== null).catch(reportFailure));
    if (!outcome || outcome.kind === 'refused') {
      setAttempt(null);
      complain(outcome ? (outcome as Refusal).text : failureText);
      return null;
    }
    if (outcome.kind === 'unsettled') {
      setAttempt({ keys, isPending: false });
      complain((outcome as Refusal).text);
      return null;
    }
    setAttempt(null);
    return outcome as Exclude<Outcome, Refusal>;
  };

  return {
    submit,
    complain,
    isPending: attempt?.isPending ?? false,
    /** What the keys are made of may not be changed now. */
    isHeld: attempt !== null,
  };
}

function reportFailure(error: unknown): null {
  console.error('[Auth] The keys could not be sent:', error);
  return null;
}

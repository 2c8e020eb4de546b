import { useMemo, useRef } from 'react';
import { getAuthEpoch } from '@/accounts/accountGuard';
import { runSensitiveAction, type SolveChallenge, solveChallenge } from '@/api/identity/gate';
import type { IdentityHeaders } from '@/api/types';
import type { CaptchaGateHandle } from './captchaGates';

interface SensitiveAction {
  /**
   * Runs a request that the service guards. It is called with the headers to send along, once or several times,
   * and has to reject with the service's error. Rejects with a `SensitiveActionError` when the gate gives up.
   */
  run: <Result>(request: (identityHeaders: IdentityHeaders) => Promise<Result>) => Promise<Result>;
  /** For the `CaptchaGate` that the screen shows. */
  captchaGateProps: { ref: { current: CaptchaGateHandle | null }; siteKey: string };
}

/** Captchas of the site key are solved by the screen's own gate, or by the one that is given. */
export function useSensitiveAction(
  siteKey: string,
  gateRef?: { current: CaptchaGateHandle | null },
): SensitiveAction {
  const ownRef = useRef<CaptchaGateHandle>(null);

  return useMemo(() => {
    const solve: SolveChallenge = async (challenge) => {
      const { sitekey } = challenge.params;
      const isForThisGate = challenge.type === 'captcha' && (!sitekey || sitekey === siteKey);
      if (!isForThisGate) return solveChallenge(challenge);
      return (gateRef ?? ownRef).current?.solve() ?? null;
    };
    return {
      run: (request) => {
        const userId = getAuthEpoch() ?? undefined;
        return runSensitiveAction((headers) => request({ 'x-user-id': userId, ...headers }), { solve });
      },
      captchaGateProps: { ref: ownRef, siteKey },
    };
  }, [siteKey, gateRef]);
}

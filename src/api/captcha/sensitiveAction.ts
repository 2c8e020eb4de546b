import { getAuthEpoch } from '@/accounts/accountGuard';
import { runSensitiveAction, type SolveChallenge, solveChallenge } from '@/api/identity/gate';
import type { IdentityHeaders } from '@/api/types';
import type { CaptchaGateHandle } from './captchaGates';

/**
 * Runs a request that the service guards. It is called with the headers to send along, once or several times,
 * and has to reject with the service's error. Rejects with a `SensitiveActionError` when the gate gives up.
 */
export type RunSensitiveAction = <Result>(
  request: (identityHeaders: IdentityHeaders) => Promise<Result>,
) => Promise<Result>;

/** Captchas of the site key are solved by the given gate. */
export function createSensitiveAction(
  siteKey: string,
  gate: { current: CaptchaGateHandle | null },
): RunSensitiveAction {
  const solve: SolveChallenge = async (challenge) => {
    const { sitekey } = challenge.params;
    const isForThisGate = challenge.type === 'captcha' && (!sitekey || sitekey === siteKey);
    return isForThisGate ? (gate.current?.solve() ?? null) : solveChallenge(challenge);
  };
  return (request) => {
    const userId = getAuthEpoch() ?? undefined;
    return runSensitiveAction((headers) => request({ 'x-user-id': userId, ...headers }), { solve });
  };
}

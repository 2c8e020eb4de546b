import { getAuthEpoch, guardAccount } from '@/accounts/accountGuard';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { askForAccount } from '../identity/askedAccount';
import { runSensitiveAction, type SolveChallenge, solveChallenge } from '../identity/gate';
import type { IdentityHeaders } from '../types';
import { type CaptchaGateHandle, outlivesAccount } from './captchaGates';

/**
 * Runs a request that the service protects by identity checks. `attempt` gets the headers to send. It may be called
 * several times and must reject with the service's error. The result rejects with a `SensitiveActionError` if the
 * checks fail.
 */
export type RunSensitiveAction = <Result>(
  request: (identityHeaders: IdentityHeaders) => Promise<Result>,
) => Promise<Result>;

/** The given gate shows the captchas of this site key. */
export function createSensitiveAction(
  siteKey: string,
  gate: { current: CaptchaGateHandle | null },
): RunSensitiveAction {
  return (request) => {
    const userId = getAuthEpoch() ?? undefined;
    const account = guardAccount();
    const solve: SolveChallenge = async (challenge) => {
      const { sitekey } = challenge.params;
      const isForThisGate = challenge.type === 'captcha' && (!sitekey || sitekey === siteKey);
      const ask = async (signal?: AbortSignal) =>
        isForThisGate ? (gate.current?.solve() ?? null) : solveChallenge(challenge, signal);
      // A letter is sent even after its writer has switched accounts, unless a user has to be asked.
      const needsNobody = siteKey === HCAPTCHA_SITE_KEY.sendSubmit && challenge.type === 'pow';
      return outlivesAccount(siteKey) || needsNobody ? ask() : askForAccount(account, ask);
    };
    return runSensitiveAction((headers) => request({ 'x-user-id': userId, ...headers }), { solve });
  };
}

import type { AccountGuard } from '@/accounts/accountGuard';
import type { ApiError, IdentityHeaders } from '../types';
import { askForAccount } from './askedAccount';
import { type ContextTicket, getContextTicket, type TicketFailure } from './contextTicket';
import { SensitiveActionError, type SensitiveFailureReason, toIdentityGateError } from './failures';
import { isGatedRoute } from './gatedRoutes';
import { solvePow } from './proofOfWork';
import { type IdentityChallenge, type IdentityRejection, parseIdentityRejection } from './rejection';

const MAX_CHALLENGES = 3;
const MAX_IDLE_RECOLLECTS = 1;

const REASONS: Record<TicketFailure, SensitiveFailureReason> = {
  throttled: 'throttled',
  forbidden: 'denied',
  unavailable: 'unavailable',
  rejected: 'unattested',
  server: 'unattested',
  network: 'unattested',
  timeout: 'unattested',
};

/** If the identity service is out of order, users can still sign in. */
const FAIL_OPEN_FAILURES: readonly TicketFailure[] = ['network', 'timeout', 'unavailable', 'server'];

interface SolvedChallenge {
  challenge_id: string;
  type: IdentityChallenge['type'];
  solution: string;
}

export type SolveChallenge = (challenge: IdentityChallenge) => Promise<string | null>;

export function buildIdentityHeaders(ticket: ContextTicket, solved?: SolvedChallenge): IdentityHeaders {
  return {
    'x-client-id': ticket.clientId,
    'x-context-token': ticket.token,
    ...(solved && {
      'x-challenge-id': solved.challenge_id,
      'x-challenge-type': solved.type,
      'x-challenge-solution': solved.solution,
    }),
  };
}

interface SensitiveActionOptions {
  solve: SolveChallenge;
  /** Continue without a ticket if the identity service is out of order. */
  failOpen?: boolean;
}

/**
 * Runs an action that the service protects, until it succeeds or a limit is reached. `attempt` sends the request with
 * the given headers and rejects with the service's `ApiError`. Throws a `SensitiveActionError`, or the error of
 * `attempt` if it has nothing to do with the gate.
 */
export async function runSensitiveAction<Result>(
  attempt: (identityHeaders: IdentityHeaders) => Promise<Result>,
  { solve, failOpen = false }: SensitiveActionOptions,
): Promise<Result> {
  let ticket = await requireTicket(failOpen);
  let solved: SolvedChallenge | undefined;
  let challenges = 0;
  let idleRecollects = 0;
  /**
   * A solution is valid for one request only. If the network repeats that request, the second one is refused although
   * the first succeeded.
   */
  let isPerhapsDone = false;
  const giveUp = (reason: SensitiveFailureReason, retryAfterSec: number | null = null) =>
    new SensitiveActionError(reason, retryAfterSec, false, isPerhapsDone);

  for (;;) {
    let rejection: IdentityRejection;
    try {
      return await attempt(ticket ? buildIdentityHeaders(ticket, solved) : {});
    } catch (failure) {
      const parsed = parseIdentityRejection(failure);
      if (!parsed) throw failure;
      rejection = parsed;
      isPerhapsDone ||= solved !== undefined || parsed.kind === 'ServiceUnavailable';
    }

    switch (rejection.kind) {
      case 'ChallengeRequired': {
        challenges += 1;
        if (challenges > MAX_CHALLENGES) throw giveUp('unsolved');
        const { challenge_id, type } = rejection.challenge;
        const solution = await solve(rejection.challenge);
        if (!solution) throw giveUp('unsolved');
        solved = { challenge_id, type, solution };
        break;
      }
      case 'Recollect':
        if (!ticket) throw giveUp('unavailable');
        // A ticket may expire while the user solves a captcha. Such renewals don't count towards the limit.
        if (!solved) idleRecollects += 1;
        if (idleRecollects > MAX_IDLE_RECOLLECTS) throw giveUp('exhausted');
        solved = undefined;
        ticket = await requireTicket(false);
        break;
      case 'TooManyRequests':
        throw giveUp('throttled', rejection.retryAfterSec);
      case 'Forbidden':
        throw giveUp('denied');
      case 'ServiceUnavailable':
        throw giveUp('unavailable');
    }
  }
}

async function requireTicket(failOpen: boolean): Promise<ContextTicket | null> {
  const outcome = await getContextTicket();
  if (outcome.ok) return outcome.ticket;
  if (failOpen && FAIL_OPEN_FAILURES.includes(outcome.reason)) return null;
  const isUnreachable = outcome.reason === 'network' || outcome.reason === 'timeout';
  throw new SensitiveActionError(REASONS[outcome.reason], null, isUnreachable);
}

/** The signal closes the captcha when the request is given up. */
type CaptchaSolver = (siteKey: string, signal?: AbortSignal) => Promise<string | null>;

let captchaSolver: CaptchaSolver | null = null;

/** Registers the component that shows captchas for requests without a screen of their own; null removes it. */
export function registerIdentityCaptcha(solver: CaptchaSolver | null): void {
  captchaSolver = solver;
}

async function solveIdentityCaptcha(siteKey: string, signal?: AbortSignal): Promise<string | null> {
  return captchaSolver ? captchaSolver(siteKey, signal) : null;
}

export async function solveChallenge(
  { type, params }: IdentityChallenge,
  signal?: AbortSignal,
): Promise<string | null> {
  if (type !== 'pow') {
    return typeof params.sitekey === 'string' && params.sitekey
      ? solveIdentityCaptcha(params.sitekey, signal)
      : null;
  }
  try {
    return await solvePow(params);
  } catch (error) {
    console.warn('[Identity] pow solve failed', error);
    return null;
  }
}

interface GateRequest {
  url: string;
  method?: string;
  headers: Record<string, string | undefined>;
}

interface GateResult {
  error?: ApiError;
}

interface GateOptions {
  /** Aborted when the request ends. */
  signal?: AbortSignal;
  /** The account of the request. Its captcha closes when that account leaves. Undefined if nobody is signed in. */
  account?: AccountGuard;
}

/**
 * The gate inside the request pipeline. Protected routes send a ticket from the start, others only after the service
 * has asked for one. Requests of a flow that ran the gate itself are sent unchanged.
 */
export async function sendThroughIdentity<Request extends GateRequest, Result extends GateResult>(
  request: Request,
  send: (request: Request) => Promise<Result>,
  { signal, account }: GateOptions = {},
): Promise<Result | { error: ApiError }> {
  if (Object.keys(request.headers).some((name) => name.toLowerCase() === 'x-context-token')) {
    return send(request);
  }
  const solve: SolveChallenge = (challenge) =>
    account
      ? askForAccount(account, (question) => solveChallenge(challenge, question), signal)
      : solveChallenge(challenge, signal);
  const gated = isGatedRoute(request);
  if (!gated) {
    const result = await send(request);
    if (parseIdentityRejection(result.error)?.kind !== 'Recollect') return result;
  }

  try {
    return await runSensitiveAction(
      async (identityHeaders) => {
        const result = await send({ ...request, headers: { ...request.headers, ...identityHeaders } });
        if (isForTheGate(result.error, identityHeaders)) throw result.error;
        return result;
      },
      { solve, failOpen: gated },
    );
  } catch (failure) {
    if (failure instanceof SensitiveActionError) return { error: toIdentityGateError(failure) };
    throw failure;
  }
}

/** Other errors go to the caller as the service sent them, since screens have their own texts for them. */
function isForTheGate(error: ApiError | undefined, sent: IdentityHeaders): boolean {
  const rejection = parseIdentityRejection(error);
  if (rejection?.kind === 'ServiceUnavailable') {
    return !!sent['x-challenge-solution'] && error?.data?.error === 'Identity service unavailable';
  }
  return rejection?.kind === 'ChallengeRequired' || rejection?.kind === 'Recollect';
}

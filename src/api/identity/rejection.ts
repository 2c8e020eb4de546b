/** The challenge that the service wants solved before it accepts a request. */
export interface IdentityChallenge {
  challenge_id: string;
  type: 'pow' | 'captcha';
  params: Record<string, unknown>;
}

/**
 * Callers tell the cases apart by kind. Only a challenge and a request limit carry more than that.
 */
export type IdentityRejection =
  | { kind: 'ChallengeRequired'; challenge: IdentityChallenge }
  | { kind: 'Recollect' }
  | { kind: 'TooManyRequests'; retryAfterSec: number | null }
  | { kind: 'Forbidden' }
  | { kind: 'ServiceUnavailable' };

type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Reads the refusals that the identity gate can handle. Returns null for any other error. */
export function parseIdentityRejection(error: unknown): IdentityRejection | null {
  if (!isRecord(error)) return null;
  const data = isRecord(error.data) ? error.data : {};
  // The code in the body decides before the status does: a 503 with the code Forbidden is read as
  // Forbidden.
  switch (data.code) {
    case 'ChallengeRequired': {
      const challenge = parseChallenge(data.challenge);
      // A challenge that cannot be read makes the whole result null, so the caller sees an
      // ordinary error.
      return challenge && { kind: 'ChallengeRequired', challenge };
    }
    case 'TooManyRequests':
      // A waiting time sent as text, such as "30", is not converted but becomes null.
      return {
        kind: 'TooManyRequests',
        retryAfterSec: typeof data.retry_after === 'number' ? data.retry_after : null,
      };
    case 'Recollect':
    case 'Forbidden':
    case 'ServiceUnavailable':
      return { kind: data.code };
    default:
      return error.status === 503 ? { kind: 'ServiceUnavailable' } : null;
  }
}

function parseChallenge(value: unknown): IdentityChallenge | null {
  if (!isRecord(value)) return null;
  const { challenge_id, type } = value;
  if (typeof challenge_id !== 'string' || (type !== 'pow' && type !== 'captcha')) return null;
  // Missing params become an empty object, so whoever solves the challenge must check them. Given
  // these, solvePow refuses with "unsupported", because alg is undefined.
  return { challenge_id, type, params: isRecord(value.params) ? value.params : {} };
}

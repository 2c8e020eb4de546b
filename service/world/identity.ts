/*
 * Guards requests with a ticket and, while `challenge` isn't 'none', with a solved challenge as
 * well. A client first gets a ticket from `issueTicket()` and sends it in headers that `admit()`
 * reads. If a solution is due and missing or wrong, the refusal itself carries a new challenge,
 * and the client repeats the request with its answer. Tickets can be used again until they expire,
 * whereas challenges and captcha tokens work for one attempt.
 */
import { randomInt } from 'node:crypto';
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';
import type { Context } from 'hono';
import { refuse } from '../http/refusal';
import { newToken, type World } from './world';

const TICKET_MS = 5 * 60_000;
const CHALLENGE_MS = 5 * 60_000;
const CAPTCHA_MS = 120_000;
const SITE_KEY_START = '00000000-0000-4000-8000-00000000000';

/** The site key of the captcha for each kind of request. */
export const SITE_KEYS = {
  registration: `${SITE_KEY_START}1`,
  sending: `${SITE_KEY_START}2`,
  addresses: `${SITE_KEY_START}3`,
  others: `${SITE_KEY_START}4`,
} as const;

type SiteKey = (typeof SITE_KEYS)[keyof typeof SITE_KEYS];

/**
 * `type` and `difficulty` are copied from the gate at issue, so a later change of the gate's
 * settings doesn't affect a challenge that is already out.
 */
interface Challenge {
  type: 'pow' | 'captcha';
  clientId: string;
  siteKey: SiteKey;
  seed: string;
  difficulty: number;
  expiresAt: number;
}

interface GateOptions {
  siteKey?: SiteKey;
  /** Accepts a request without a ticket while the identity service itself fails. */
  failsOpen?: boolean;
}

/**
 * Counts the zero bits before the first 1 bit. `Math.clz32` works on 32 bits, so 24 is subtracted
 * for a byte. For the bytes 0x00 and 0x1f the result is 8 + 27 - 24 = 11. An all-zero input gives
 * its full length in bits.
 */
export function leadingZeroBits(bytes: Uint8Array): number {
  let bits = 0;
  for (const byte of bytes) {
    if (byte !== 0) return bits + Math.clz32(byte) - 24;
    bits += 8;
  }
  return bits;
}

/** Issues and checks the tickets, challenges and captcha tokens that sensitive requests need. */
export class IdentityGate {
  #world: World;
  #tickets = new Map<string, { clientId: string; expiresAt: number }>();
  #challenges = new Map<string, Challenge>();
  #captchaTokens = new Map<string, { siteKey: string; expiresAt: number }>();
  challenge: 'none' | 'pow' | 'captcha' = 'none';
  difficulty = 12;
  /**
   * `admit()` reads this to decide whether a request without a ticket may pass under `failsOpen`.
   */
  lastCollectFailed = false;

  constructor(world: World) {
    this.#world = world;
  }

  reset(): void {
    this.#tickets.clear();
    this.#challenges.clear();
    this.#captchaTokens.clear();
    this.challenge = 'none';
    this.difficulty = 12;
    this.lastCollectFailed = false;
  }

  issueTicket(knownClientId: string | undefined): { client_id: string; token: string } {
    // An empty id counts as unknown too, so a stored client id is never empty. `admit()` relies on
    // this, as it turns a missing header into an empty string.
    const clientId = knownClientId || `client-${newToken()}`;
    const token = newToken();
    this.#tickets.set(token, { clientId, expiresAt: this.#world.clock.now() + TICKET_MS });
    return { client_id: clientId, token };
  }

  issueCaptchaToken(siteKey: string): string {
    const token = `captcha-${newToken()}${newToken()}`;
    this.#captchaTokens.set(token, { siteKey, expiresAt: this.#world.clock.now() + CAPTCHA_MS });
    return token;
  }

  /** Refuses a request without a valid ticket. While challenges are on, it also needs a valid solution. */
  admit(c: Context, { siteKey = SITE_KEYS.others, failsOpen = false }: GateOptions): void {
    const token = c.req.header('x-context-token');
    const clientId = c.req.header('x-client-id') ?? '';
    // This exception is for a missing token only. A request with an expired or unknown token is
    // still refused. It also skips the challenge.
    if (!token && failsOpen && this.lastCollectFailed) return;
    const ticket = token ? this.#tickets.get(token) : undefined;
    // An unknown token leaves `ticket` undefined, which never equals the string `clientId`, so the
    // first condition also covers that case.
    if (ticket?.clientId !== clientId || ticket.expiresAt <= this.#world.clock.now()) {
      refuse(403, 'A new context ticket is needed', { code: 'Recollect' });
    }
    if (this.challenge === 'none' || this.#isSolved(c, clientId, siteKey)) return;
    refuse(403, 'A challenge must be solved', {
      code: 'ChallengeRequired',
      challenge: this.#issueChallenge(clientId, siteKey),
    });
  }

  #issueChallenge(clientId: string, siteKey: SiteKey) {
    const id = `challenge-${newToken()}`;
    const challenge: Challenge = {
      type: this.challenge === 'captcha' ? 'captcha' : 'pow',
      clientId,
      siteKey,
      seed: `${newToken()}${randomInt(1000)}`,
      difficulty: this.difficulty,
      expiresAt: this.#world.clock.now() + CHALLENGE_MS,
    };
    this.#challenges.set(id, challenge);
    const { type, seed, difficulty } = challenge;
    return {
      challenge_id: id,
      type,
      params: type === 'pow' ? { alg: 'sha256', seed, difficulty } : { sitekey: siteKey },
    };
  }

  #isSolved(c: Context, clientId: string, siteKey: SiteKey): boolean {
    const id = c.req.header('x-challenge-id') ?? '';
    const type = c.req.header('x-challenge-type');
    const solution = c.req.header('x-challenge-solution') ?? '';
    // The captcha token is used up before the challenge is looked at, so it is gone even if the
    // challenge turns out to be unknown or expired. For the `addresses` site key a bad token ends
    // the request here with a 400, and no new challenge is issued.
    const isGoodToken = type === 'captcha' && this.#takeCaptchaToken(solution, siteKey);
    const challenge = this.#challenges.get(id);
    // Deleted before any check, so a wrong answer also costs the challenge and a right one can't
    // be replayed.
    this.#challenges.delete(id);
    if (!challenge || challenge.clientId !== clientId || challenge.expiresAt <= this.#world.clock.now()) {
      return false;
    }
    if (challenge.type !== type) return false;
    if (challenge.type === 'captcha') return isGoodToken;
    // Accepts plain decimal numbers without leading zeros: '0' and '17' pass, '017' and an empty
    // string don't. At difficulty 12 the hash of `seed:nonce` must begin with 12 zero bits, which
    // takes about 4096 tries on average.
    const isNonce = /^(?:0|[1-9]\d*)$/.test(solution);
    return (
      isNonce && leadingZeroBits(sha256(utf8ToBytes(`${challenge.seed}:${solution}`))) >= challenge.difficulty
    );
  }

  #takeCaptchaToken(token: string, siteKey: SiteKey): boolean {
    const known = this.#captchaTokens.get(token);
    this.#captchaTokens.delete(token);
    const isGood = known?.siteKey === siteKey && known.expiresAt > this.#world.clock.now();
    if (!isGood && siteKey === SITE_KEYS.addresses) refuse(400, 'Invalid captcha token');
    return isGood;
  }
}

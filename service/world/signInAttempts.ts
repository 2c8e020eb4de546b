/*
 * Checks passwords and second factors and counts the failures in `user.signInTrouble`. Callers
 * should run `expectNotBlocked()` first, because the two checks don't look at `blockedUntil`
 * themselves. Too many failures block an account for five minutes, except that wrong passwords
 * lock an account with a membership until something else unlocks it.
 */
import { refuse } from '../http/refusal';
import { isTotpCode } from './totp';
import type { User } from './types';
import { newToken, type World } from './world';

const WRONG_FACTORS = 5;
const WRONG_PASSWORDS = 10;
const BLOCK_MS = 300_000;

interface GivenFactor {
  token2fa?: string;
  backupCode?: string;
}

export function expectNotBlocked(world: World, user: User): void {
  const left = user.signInTrouble.blockedUntil - world.clock.now();
  if (left > 0) refuse(429, 'Too many requests', { retry_after: Math.ceil(left / 1000) });
}

function block(world: World, user: User): never {
  // Both counters restart, so the user has the full number of tries after the block.
  user.signInTrouble = { wrongPasswords: 0, wrongFactors: 0, blockedUntil: world.clock.now() + BLOCK_MS };
  refuse(429, 'Too many requests', { retry_after: BLOCK_MS / 1000 });
}

export function checkPassword(world: World, user: User, passwordHash: string): void {
  if (user.membership?.signInLocked) refuse(403, 'Sign-in is locked');
  if (passwordHash === user.passwordHash) {
    user.signInTrouble.wrongPasswords = 0;
    return;
  }
  user.signInTrouble.wrongPasswords += 1;
  // The first nine wrong passwords in a row get a 401. The tenth gets a 429 with the block, or a
  // 403 with the lock for a member. `block()` never returns, so `membership` is known to be set
  // after it.
  if (user.signInTrouble.wrongPasswords >= WRONG_PASSWORDS) {
    if (!user.membership) block(world, user);
    user.membership.signInLocked = true;
    user.signInTrouble.wrongPasswords = 0;
    refuse(403, 'Sign-in is locked');
  }
  refuse(401, user.membership ? 'Incorrect email or password' : 'Incorrect username or password');
}

/**
 * Lets users type a backup code with spaces, hyphens or capitals: 'AB12-cd34' equals 'ab12cd34'.
 */
function plainCode(code: string): string {
  return code.replace(/[\s-]/g, '').toLowerCase();
}

function factorsOf(user: User): string[] {
  const { totp, securityKeys, backupCodes } = user.secondFactor;
  return [
    ...(totp ? ['totp'] : []),
    ...(securityKeys.length > 0 ? ['webauthn'] : []),
    ...(backupCodes.length > 0 ? ['backup_code'] : []),
  ];
}

function isRightFactor(user: User, given: GivenFactor): boolean {
  const { secondFactor } = user;
  // A given backup code decides alone, and `token2fa` is then ignored.
  if (given.backupCode === undefined) {
    return secondFactor.totp !== null && isTotpCode(secondFactor.totp, given.token2fa ?? '');
  }
  const wanted = plainCode(given.backupCode);
  const index = secondFactor.backupCodes.findIndex((code) => plainCode(code) === wanted);
  if (index < 0) return false;
  secondFactor.backupCodes.splice(index, 1);
  return true;
}

/** Checks the second factor if the account has one. A backup code works only once. */
export function checkSecondFactor(world: World, user: User, given: GivenFactor): void {
  const { totp, securityKeys } = user.secondFactor;
  if (!totp && securityKeys.length === 0) return;
  // Asking for the factor isn't a failure, so the count stays as it is. The answer lists which
  // factors the account can use.
  if (!given.token2fa && !given.backupCode) {
    refuse(401, '2fa token is required', {
      challenge: {
        type: 'webauthn',
        challenge_id: `challenge-${newToken()}`,
        params: { options: {}, factors: factorsOf(user) },
      },
    });
  }
  if (isRightFactor(user, given)) {
    user.signInTrouble.wrongFactors = 0;
    return;
  }
  user.signInTrouble.wrongFactors += 1;
  if (user.signInTrouble.wrongFactors >= WRONG_FACTORS) block(world, user);
  refuse(401, 'Invalid 2fa token');
}

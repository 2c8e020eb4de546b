/*
 * Gives users back their account when the password is lost. One way is a single request signed
 * with the account's existing key, which keeps the keys and replaces the password and the
 * encrypted phrase. The other runs over the recovery address in three steps: a mailed code, its
 * exchange for a reset token, and a reset that replaces the keys too. State between these steps
 * lives in `codes` and `resets`.
 */
import type { App } from '../../http/app';
import { refuse, refuseFields } from '../../http/refusal';
import { aesText, filledText, hash, optional, readBody, signature } from '../../http/schema';
import type { MailedCodes } from '../../world/codes';
import type { IdentityGate } from '../../world/identity';
import { expectMatchingKeys, isSignedBy, KEY_FIELDS, replaceKeys } from '../../world/keyMaterial';
import type { OneTimeTokens } from '../../world/oneTimeTokens';
import { authorSession } from '../../world/sessions';
import { isTotpCode } from '../../world/totp';
import type { User } from '../../world/types';
import { findByLogin } from '../../world/users';
import type { World } from '../../world/world';

/**
 * A removed member is treated like an unknown name, so callers have only `null` to handle.
 */
function findActive(world: World, login: string): User | null {
  const user = findByLogin(world, login);
  return user?.membership?.deleted ? null : user;
}

export function addRecoveryRoutes(
  app: App,
  world: World,
  gate: IdentityGate,
  codes: MailedCodes,
  resets: OneTimeTokens,
): void {
  const getRecoverable = (login: string): User & { recoveryEmail: { address: string } } => {
    const user = findActive(world, login);
    // An unknown name gets the same answer as an account without a recovery address. So the answer doesn't reveal who
    // has an account.
    if (!user?.recoveryEmail.address) refuse(400, 'No verified recovery email');
    return user as User & { recoveryEmail: { address: string } };
  };

  app.post('/v1/auth/recovery', async (c) => {
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      username: optional(filledText),
      address: optional(filledText),
      newPassword: hash,
      encryptedSeedPhrase: aesText,
      signature,
    });
    const name = body.username ?? body.address;
    // Exactly one of the two names must be given; neither or both is refused.
    if (!name || (body.username && body.address))
      refuseFields(['username or address is required, and only one of them']);
    const user = findActive(world, name);
    // Workspace members must be named by `address` and other users by `username`. A member who
    // sends `username` gives true against false and gets the same 404 as an unknown name.
    if (!user || Boolean(user.membership) !== Boolean(body.address)) {
      refuse(404, 'User not found', { code: 'NotFound' });
    }
    const { newPassword, encryptedSeedPhrase } = body;
    // The signed text is the name as the client sent it, then the password hash and the encrypted
    // phrase, without separators. A client that signs another spelling or order is refused.
    if (!isSignedBy(user, `${name}${newPassword}${encryptedSeedPhrase}`, body.signature)) {
      refuse(400, 'Invalid signature');
    }
    user.passwordHash = newPassword;
    user.encryptedSeedPhrase = encryptedSeedPhrase;
    // Other sessions are told to reload the profile; the one that made the change, if any, is left
    // out.
    world.events.send(user.id, 'profile.changed', undefined, { exceptSession: authorSession(c, world) });
    return c.json({ success: true });
  });

  app.post('/v1/auth/recovery-email/initiate', async (c) => {
    gate.admit(c, { failsOpen: true });
    const { username } = await readBody(c, { username: filledText });
    const user = getRecoverable(username);
    codes.send(user, 'password-reset', user.recoveryEmail.address);
    return c.json({ success: true });
  });

  app.post('/v1/auth/recovery-email/verify-code', async (c) => {
    const { username, code, token2fa } = await readBody(c, {
      username: filledText,
      code: filledText,
      token2fa: optional(filledText),
    });
    const user = findActive(world, username) ?? refuse(400, 'No pending verification');
    // The code is checked first but spent only after the second factor has passed. So a missing or
    // mistyped 2FA code doesn't cost the user the mailed code.
    codes.check(user, 'password-reset', code);
    const { totp } = user.secondFactor;
    if (totp && !token2fa) refuse(400, '2fa token is required');
    if (totp && !isTotpCode(totp, token2fa!)) refuse(400, 'Invalid 2fa token');
    codes.spend(user, 'password-reset');
    return c.json({ resetToken: resets.issue(user.id) });
  });

  app.post('/v1/auth/recovery-email/reset-password', async (c) => {
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      username: filledText,
      resetToken: filledText,
      newPassword: hash,
      ...KEY_FIELDS,
    });
    const user = findActive(world, body.username);
    // The token must have been issued for this very user; one that belongs to another account gets
    // the same answer as an unknown name.
    if (!user || resets.read(body.resetToken) !== user.id) refuse(400, 'Invalid request');
    // Must come before `replaceKeys`, so that keys that don't match leave the account and the
    // reset token as they were.
    expectMatchingKeys(body);
    replaceKeys(user, body.newPassword, body);
    // The workspace's copy holds the old phrase, which the account no longer uses.
    if (user.membership) user.membership.escrowCopy = null;
    resets.spend(body.resetToken);
    world.events.send(user.id, 'profile.changed', undefined, { exceptSession: authorSession(c, world) });
    return c.json({ success: true });
  });
}

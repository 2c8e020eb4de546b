/*
 * Signs a user in by password or by a signature made with the phrase. Both routes find the user,
 * prove the claim and then hand over to the shared answer function, which starts the session and
 * builds the body. The password route also applies the attempt limits and the second factor.
 * Members who still have a one-time password get an activation token instead of a session.
 */
import type { App, Call } from '../../http/app';
import { refuse, refuseFields } from '../../http/refusal';
import { bool, filledText, hash, oneOf, optional, publicKey, readBody, signature } from '../../http/schema';
import { recoverSigner } from '../../keys';
import type { IdentityGate } from '../../world/identity';
import type { OneTimeTokens } from '../../world/oneTimeTokens';
import { startSession } from '../../world/sessions';
import { checkPassword, checkSecondFactor, expectNotBlocked } from '../../world/signInAttempts';
import type { User } from '../../world/types';
import { findByLogin, mainAddress } from '../../world/users';
import { escrowKeyOf } from '../../world/workspaces';
import type { World } from '../../world/world';

export function addSignInRoutes(
  app: App,
  world: World,
  gate: IdentityGate,
  activations: OneTimeTokens,
): void {
  const answer = (c: Call, user: User, deviceId: string) => {
    const about = { id: user.id, name: user.name, address: mainAddress(user).address };
    // Null for a personal account, and spreading null into the answers below adds nothing.
    const workspaceKey = user.membership && { workspacePublicKey: escrowKeyOf(world, user) };
    // Returns before startSession, so a member gets no cookie until the account has been activated
    // with this token.
    if (user.membership?.needChangePassword) {
      const accessToken = activations.issue(user.id);
      return { id: user.id, user: about, needChangePassword: true, accessToken, ...workspaceKey };
    }
    startSession(c, world, user, deviceId);
    const { encryptedSeedPhrase, xpub } = user;
    return { id: user.id, user: about, encryptedSeedPhrase, xpub, ...workspaceKey };
  };

  app.post('/v1/auth/sign-in', async (c) => {
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      isEnterprise: bool,
      username: optional(filledText),
      email: optional(filledText),
      password: hash,
      deviceId: filledText,
      platform: filledText,
      token2fa: optional(filledText),
      factor2fa: optional(oneOf('backup_code')),
      backupCode: optional(filledText),
    });
    const login = body.isEnterprise ? body.email : body.username;
    // The flag decides which field counts. A member who sends only a username has no login, and
    // sending both fields is refused as ambiguous.
    if (!login || (body.username && body.email)) {
      refuseFields([
        body.isEnterprise ? 'email alone names a member' : 'username alone names a personal account',
      ]);
    }
    // True when just one of the two fields is present.
    if (Boolean(body.factor2fa) !== Boolean(body.backupCode)) {
      refuseFields(['factor2fa and backupCode go together']);
    }

    const user = findByLogin(world, login);
    // An unknown login, the wrong kind of account and a deleted member get the same sentence,
    // which depends only on the flag sent.
    if (!user || Boolean(user.membership) !== body.isEnterprise || user.membership?.deleted) {
      refuse(401, body.isEnterprise ? 'Incorrect email or password' : 'Incorrect username or password');
    }
    // The order matters: a blocked account is refused before its password is compared, and a
    // second factor is asked for only once the password is right.
    expectNotBlocked(world, user);
    checkPassword(world, user, body.password);
    checkSecondFactor(world, user, body);
    return c.json({
      ...answer(c, user, body.deviceId),
      ...(body.backupCode && {
        backupCodeUsed: true,
        backupCodesLeft: user.secondFactor.backupCodes.length,
      }),
    });
  });

  app.post('/v1/auth/sign-in-seed', async (c) => {
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      mainPublicKey: publicKey,
      signature,
      deviceId: filledText,
      platform: filledText,
    });
    // Looks only at main addresses, so the key of an alias finds nobody.
    const user = [...world.users.values()].find(
      (candidate) =>
        mainAddress(candidate).publicKey === body.mainPublicKey && !candidate.membership?.deleted,
    );
    if (!user) refuse(401, 'User not found');
    // The signed text is the public key itself. Recovering the signer must give back that same
    // key, which shows that the caller holds the private one.
    if (recoverSigner(body.mainPublicKey, body.signature) !== body.mainPublicKey) {
      refuse(401, 'Invalid signature');
    }
    return c.json(answer(c, user, body.deviceId));
  });
}

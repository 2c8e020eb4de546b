/*
 * Sets up and removes a user's authenticator app. Setup takes two requests: the first stores a
 * secret as unconfirmed, and the second makes it the active one once the user proves with a code
 * that the app has it. Removal needs a fresh signature besides the session. After a change, the
 * user's other sessions and the workspace's administrators are told.
 */
import type { App } from '../../http/app';
import { refuse, refuseFields } from '../../http/refusal';
import { expectNoBody, filledText, int, oneOf, optional, readBody, signature } from '../../http/schema';
import type { IdentityGate } from '../../world/identity';
import { isFreshlySignedBy } from '../../world/keyMaterial';
import { type SignedIn, signedIn } from '../../world/sessions';
import { isTotpCode, newTotpSecret } from '../../world/totp';
import { findByLogin } from '../../world/users';
import { tellAdministrators, workspaceOf } from '../../world/workspaces';
import type { World } from '../../world/world';

function tellFactorsChanged(world: World, { user, session }: SignedIn): void {
  world.events.send(user.id, 'profile.changed', undefined, { exceptSession: session.id });
  const workspace = workspaceOf(world, user);
  if (workspace) tellAdministrators(world, workspace, 'members.changed');
}

export function addSecondFactorRoutes(app: App, world: World, gate: IdentityGate): void {
  app.post('/v1/auth/2fa/totp', async (c) => {
    const { user } = signedIn(c, world);
    await expectNoBody(c);
    // Replaces an earlier unconfirmed secret, but leaves an active `totp` in force until the new
    // one is confirmed.
    user.secondFactor.unconfirmedTotp = newTotpSecret();
    return c.json({ secret: user.secondFactor.unconfirmedTotp });
  });

  app.put('/v1/auth/2fa/totp', async (c) => {
    const caller = signedIn(c, world);
    const { secondFactor } = caller.user;
    const { token } = await readBody(c, { token: filledText, keepRequired2fa: oneOf(true) });
    const secret = secondFactor.unconfirmedTotp;
    // The code is checked against the unconfirmed secret, so a code from the previously active one
    // doesn't count.
    if (!secret || !isTotpCode(secret, token)) refuse(400, 'Invalid 2fa token');
    Object.assign(secondFactor, { totp: secret, unconfirmedTotp: null, required: true });
    tellFactorsChanged(world, caller);
    return c.json({ success: true });
  });

  app.delete('/v1/auth/2fa/totp', async (c) => {
    const caller = signedIn(c, world);
    const { user } = caller;
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      username: optional(filledText),
      address: optional(filledText),
      signature,
      issuedAt: int,
    });
    const name = body.username ?? body.address;
    if (!name || (body.username && body.address))
      refuseFields(['username or address is required, and only one of them']);
    // The name must lead to the caller's own account, since it is also part of the signed text.
    // For the name "bob" that text begins with "totp:resetbob".
    const isOwn = findByLogin(world, name) === user;
    if (!isOwn || !isFreshlySignedBy(user, `totp:reset${name}`, body.signature, body.issuedAt)) {
      refuse(403, 'Invalid signature');
    }
    if (!user.secondFactor.totp) refuse(400, 'TOTP is not set up');
    user.secondFactor.totp = null;
    // A second factor stays required while a security key remains: one key gives true, none gives
    // false.
    user.secondFactor.required = user.secondFactor.securityKeys.length > 0;
    tellFactorsChanged(world, caller);
    return c.json({ success: true });
  });
}

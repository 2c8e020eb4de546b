/*
 * Serves the profile and the settings near it: name, preferences, devices, escrow copy and the
 * deletion of an account. toProfile gathers the answer from the user, the membership and the
 * workspace, and is exported along with recoveryEmailStatus for use elsewhere. The handlers take
 * the user from signedIn and change that object in place.
 */
import type { App } from '../../http/app';
import { refuse } from '../../http/refusal';
import {
  bool,
  expectNoBody,
  filledText,
  optional,
  publicKey,
  readBody,
  record,
  sealed,
  text,
} from '../../http/schema';
import { childPublicKey } from '../../keys';
import { PREFERENCES } from '../../world/preferences';
import { endSessionsOf, forgetCookie, signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import { mainAddress } from '../../world/users';
import { escrowSeedsOf, workspaceOf } from '../../world/workspaces';
import type { World } from '../../world/world';

/**
 * A verified address wins over a pending one, so a user who is changing the address still counts
 * as verified.
 */
export function recoveryEmailStatus({ recoveryEmail }: User): string {
  if (recoveryEmail.address) return 'verified';
  return recoveryEmail.pending ? 'not_verified' : 'not_set';
}

/**
 * Preferences are spread into the top level, so the fields listed after them win if a name occurs
 * twice. The enterprise key is there only for users with a workspace.
 */
export function toProfile(world: World, user: User) {
  const { membership, preferences, secondFactor } = user;
  const workspace = workspaceOf(world, user);
  return {
    id: user.id,
    name: user.name,
    username: user.username,
    address: mainAddress(user).address,
    isEnterprise: membership !== null,
    domainId: membership?.domainId ?? null,
    domainRole: membership?.role ?? null,
    subscriptions: { plus: user.plus, ...(workspace && { enterprise: workspace.plan.title }) },
    encryptedSeedPhrase: user.encryptedSeedPhrase,
    xpub: user.xpub,
    ...preferences,
    recoveryEmailStatus: recoveryEmailStatus(user),
    required2fa: secondFactor.required,
    escrowSeeds: escrowSeedsOf(world, user),
  };
}

export function addProfileRoutes(app: App, world: World): void {
  app.get('/v1/users/profile', (c) => {
    const { user } = signedIn(c, world);
    return c.json(toProfile(world, user));
  });

  app.patch('/v1/users/profile', async (c) => {
    const { user, session } = signedIn(c, world);
    const { name, xpub, ...preferences } = await readBody(c, {
      ...PREFERENCES,
      name: optional(text),
      xpub: optional(text),
    });
    if (xpub !== undefined) {
      // Child 0 of the new xpub must be the key of the main address. The check precedes every
      // change, so a refusal leaves the profile as it was.
      if (childPublicKey(xpub, 0) !== mainAddress(user).publicKey) refuse(400, 'Invalid xpub');
      user.xpub = xpub;
    }
    if (name !== undefined) {
      user.name = name;
      // The name is kept in two places, on the user and on the main address, and both have to
      // change together.
      mainAddress(user).name = name;
    }
    Object.assign(user.preferences, preferences);
    // Tells the user's other sessions. The one that made the change is left out, as it already
    // knows.
    world.events.send(user.id, 'profile.changed', undefined, { exceptSession: session.id });
    return c.json({ success: true });
  });

  app.delete('/v1/users/profile', async (c) => {
    const { user } = signedIn(c, world);
    await expectNoBody(c);
    // Refused before any session is ended, so a member stays signed in.
    if (user.membership) refuse(403, 'Workspace accounts are deleted by their administrator');
    // Sessions refer to the user by id, so they are ended before the user is removed.
    endSessionsOf(world, user.id);
    world.users.delete(user.id);
    forgetCookie(c, user.id);
    return c.json({ success: true });
  });

  app.put('/v1/users/devices', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, {
      deviceId: filledText,
      token: filledText,
      platform: filledText,
      notifications: record({ enabled: bool }),
    });
    const { deviceId, token, platform, notifications } = body;
    // Stored by device id, so registering a device again replaces its token and setting instead of
    // adding a second entry.
    user.devices.set(deviceId, { deviceId, token, platform, enabled: notifications.enabled });
    return c.json({ success: true });
  });

  // Answers any HTTP method; the only work is the session check.
  app.all('/v1/users/activity', (c) => {
    signedIn(c, world);
    return c.json({ success: true });
  });

  app.put('/v1/users/escrow', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, {
      workspacePublicKey: publicKey,
      encryptedByWorkspaceKeySeedPhrase: sealed,
    });
    const key = workspaceOf(world, user)?.escrow?.publicKey;
    if (!key || !user.membership) refuse(409, 'Workspace has no escrow key');
    // Refuses a copy sealed for some other key, for example one the client remembers from before
    // the workspace changed it.
    if (key !== body.workspacePublicKey) refuse(409, 'Incorrect workspace public key');
    // A member who has not activated the account yet has no phrase that could be copied.
    if (!user.encryptedSeedPhrase) refuse(409, 'Account has no key material yet');
    // The public key is stored beside the copy, which records the key it was sealed for.
    user.membership.escrowCopy = { publicKey: key, sealed: body.encryptedByWorkspaceKeySeedPhrase };
    return c.json({ success: true });
  });
}

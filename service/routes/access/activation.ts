/*
 * Lets an invited member set a password and first keys, either with an invitation token or with a
 * one-time activation token. Both ways end in `activate`, which does its checks before it changes
 * the user and then starts a session. The routes use up their token only after that, so a refused
 * request can be repeated with the same one.
 */
import type { App, Call } from '../../http/app';
import { notFound, refuse } from '../../http/refusal';
import { filledText, hash, publicKey, type Read, readBody, sealed } from '../../http/schema';
import { DEVICE_FIELDS, expectMatchingKeys, KEY_FIELDS, replaceKeys } from '../../world/keyMaterial';
import type { OneTimeTokens } from '../../world/oneTimeTokens';
import { bearerOf, startSession } from '../../world/sessions';
import type { User } from '../../world/types';
import { mainAddress } from '../../world/users';
import { escrowKeyOf, tellAdministrators, workspaceOf } from '../../world/workspaces';
import type { Invitation, World } from '../../world/world';

const ACTIVATION = {
  password: hash,
  ...KEY_FIELDS,
  ...DEVICE_FIELDS,
  workspacePublicKey: publicKey,
  encryptedByWorkspaceKeySeedPhrase: sealed,
};

/**
 * An unknown token gets "not found", while a known one that is past its time or belongs to a
 * removed member gets 410. An invitation has already expired at the exact moment of `expiresAt`.
 */
function getInvitation(world: World, token: string): Invitation & { user: User } {
  const invitation = world.invitations.get(token) ?? notFound('Invitation not found');
  const user = world.users.get(invitation.userId);
  if (!user || user.membership?.deleted || invitation.expiresAt <= world.clock.now()) {
    refuse(410, 'Invitation expired');
  }
  return { ...invitation, user };
}

function expectEscrowKey(world: World, user: User): string {
  return escrowKeyOf(world, user) || refuse(409, 'Workspace has no escrow key');
}

/** Stores a member's first keys and the password that the member has chosen. */
function activate(c: Call, world: World, user: User, body: Read<typeof ACTIVATION>) {
  // This flag makes activation a single event: it is cleared below, so a second attempt gets 409
  // even with another valid token.
  if (!user.membership?.needChangePassword) refuse(409, 'Member is already activated');
  const key = expectEscrowKey(world, user);
  // The client sealed its seed phrase with the key it was given. If the workspace's key is a
  // different one by now, the copy would not fit it, so the request is refused before anything is
  // stored.
  if (key !== body.workspacePublicKey) refuse(409, 'Incorrect workspace public key');
  expectMatchingKeys(body);
  replaceKeys(user, body.password, body);
  user.membership.needChangePassword = false;
  // The public key is kept beside the sealed copy and so records which key the copy belongs to.
  user.membership.escrowCopy = { publicKey: key, sealed: body.encryptedByWorkspaceKeySeedPhrase };
  startSession(c, world, user, body.deviceId);
  tellAdministrators(world, workspaceOf(world, user)!, 'members.changed');
  return { userId: user.id, domainEmail: mainAddress(user).address };
}

export function addActivationRoutes(app: App, world: World, activations: OneTimeTokens): void {
  app.post('/v1/auth/invite/check', async (c) => {
    const { token } = await readBody(c, { token: filledText });
    const { user } = getInvitation(world, token);
    const workspacePublicKey = expectEscrowKey(world, user);
    return c.json({ workspacePublicKey, domainEmail: mainAddress(user).address });
  });

  app.post('/v1/auth/invite/accept', async (c) => {
    const { token, ...body } = await readBody(c, { token: filledText, ...ACTIVATION });
    const answer = activate(c, world, getInvitation(world, token).user, body);
    // `getInvitation` returns a copy, so the stored entry is changed here. It stays in the map
    // with a time long past, and later uses get 410 instead of 404.
    world.invitations.get(token)!.expiresAt = 0;
    return c.json(answer);
  });

  app.post('/v1/auth/member/activate', async (c) => {
    const token = bearerOf(c) ?? '';
    const user = world.users.get(activations.read(token) ?? '') ?? refuse(401, 'Unauthorized');
    const answer = activate(c, world, user, await readBody(c, ACTIVATION));
    activations.spend(token);
    return c.json(answer);
  });
}

/*
 * Lets an administrator remove a second factor from a member, one security key at a time or the
 * TOTP setup. Both routes resolve the member with `target`, demand a signature through
 * `expectSigned`, change the member in place and end in `finish`, which brings the `required` flag
 * up to date and informs everyone concerned.
 */
import type { App, Call } from '../../http/app';
import { notFound, refuse } from '../../http/refusal';
import { int, readBody, signature } from '../../http/schema';
import { isFreshlySignedBy } from '../../world/keyMaterial';
import { signedIn } from '../../world/sessions';
import {
  type Administrator,
  administrator,
  expectMayChange,
  getMember,
  type Member,
  tellAdministrators,
} from '../../world/workspaces';
import type { World } from '../../world/world';

/**
 * Checks that the sender has signed the request with the phrase. The signature covers the action, its target and the
 * time.
 */
export async function expectSigned(c: Call, { user }: Administrator, action: string): Promise<void> {
  // The signed action is built from the route and not taken from the body, so a signature made for
  // one action does not fit another.
  const body = await readBody(c, { signature, issuedAt: int });
  if (!isFreshlySignedBy(user, action, body.signature, body.issuedAt)) refuse(403, 'Bad signature');
}

export function addMemberFactorRoutes(app: App, world: World): void {
  const target = (c: Call): { admin: Administrator; member: Member } => {
    const admin = administrator(world, signedIn(c, world).user);
    const member = getMember(world, admin.workspace, c.req.param('id') ?? '');
    // Administrators may always remove their own factors; the permission check is for changes to
    // somebody else.
    if (member.id !== admin.user.id) expectMayChange(admin, member);
    return { admin, member };
  };

  const finish = (c: Call, admin: Administrator, { id, secondFactor }: Member) => {
    // Recomputed after each removal: without TOTP but with one key left it stays true, and with
    // neither it becomes false, so sign-in does not ask for a factor that is gone.
    secondFactor.required = secondFactor.totp !== null || secondFactor.securityKeys.length > 0;
    world.events.send(id, 'profile.changed');
    tellAdministrators(world, admin.workspace, 'members.changed');
    return c.json({ success: true });
  };

  app.delete('/v1/members/:id/2fa/webauthn/:keyId', async (c) => {
    const { admin, member } = target(c);
    const keyId = c.req.param('keyId');
    await expectSigned(c, admin, `member:security-key-delete${keyId}`);
    const { secondFactor } = member;
    // Comes after the signature check, so an unsigned request does not learn whether the key
    // exists.
    if (!secondFactor.securityKeys.some(({ id }) => id === keyId)) notFound('Security key not found');
    secondFactor.securityKeys = secondFactor.securityKeys.filter(({ id }) => id !== keyId);
    if (secondFactor.securityKeys.length === 0) secondFactor.backupCodes = [];
    return finish(c, admin, member);
  });

  app.delete('/v1/members/:id/2fa/totp', async (c) => {
    const { admin, member } = target(c);
    await expectSigned(c, admin, `member:totp-delete${member.id}`);
    if (!member.secondFactor.totp) notFound('TOTP is not set up');
    member.secondFactor.totp = null;
    return finish(c, admin, member);
  });
}

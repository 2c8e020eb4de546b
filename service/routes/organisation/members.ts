/*
 * Manages the members of a workspace: listing, adding, editing, inviting, deleting and restoring.
 * A route first resolves the caller as an administrator and then looks up the member inside that
 * administrator's workspace. Changes are made directly on the shared member objects in `world`, so
 * the checks come before the writes. Afterwards events tell the administrators, and where seats
 * are affected also the views of the subscription. Deletion normally just marks a member, which is
 * what makes restoring possible.
 */
import type { App, Call } from '../../http/app';
import { notFound, refuse, refuseFields } from '../../http/refusal';
import {
  bool,
  expectNoBody,
  filledText,
  hash,
  oneOf,
  optional,
  type Read,
  readBody,
  readQuery,
  type Shape,
  text,
} from '../../http/schema';
import type { IdentityGate } from '../../world/identity';
import { expectFreeName } from '../../world/names';
import { addUser } from '../../world/newUser';
import { authorSession, endSessionsOf, signedIn } from '../../world/sessions';
import { mainAddress } from '../../world/users';
import {
  type Administrator,
  administrator,
  expectFreeSeat,
  expectMayChange,
  expectOwner,
  getMember,
  type Member,
  membersOf,
  tellAdministrators,
} from '../../world/workspaces';
import { newToken, type World } from '../../world/world';
import { toListedMember, toMember } from './memberRecord';

const DAY_MS = 24 * 60 * 60_000;
/**
 * How long a deleted member can still be restored.
 */
const KEPT_MS = 30 * DAY_MS;
const INVITATION_MS = 7 * DAY_MS;
const INVITATION_PAGE = 'https://vorlix.example/app/auth/invitation';

const CHANGES = {
  fullName: optional(filledText),
  username: optional(text),
  contactEmail: optional(text),
  role: optional(oneOf('admin', 'member')),
  password: optional(hash),
  unlockSignIn: optional(oneOf(true)),
} satisfies Shape;

/**
 * Editing, setting a one-time password and unlocking are three different requests. A body that mixes them is refused.
 */
function expectOneKind({ password, unlockSignIn, ...edits }: Read<typeof CHANGES>): void {
  // All edits together count as one kind, and `|| undefined` keeps an absence of edits from
  // counting. A name with a role gives one kind and passes; a password with a role gives two, an
  // empty body none, and both are refused.
  const kinds = [password, unlockSignIn, Object.keys(edits).length > 0 || undefined];
  if (kinds.filter((kind) => kind !== undefined).length !== 1)
    refuseFields(['body must hold one kind of change']);
}

export function addMemberRoutes(app: App, world: World, gate: IdentityGate): void {
  const caller = (c: Call): Administrator => administrator(world, signedIn(c, world).user);

  /** The member that a request may change. */
  const target = (admin: Administrator, c: Call): Member => {
    const member = getMember(world, admin.workspace, c.req.param('id') ?? '');
    expectMayChange(admin, member);
    return member;
  };

  const tellSeatsChanged = ({ workspace }: Administrator) => {
    tellAdministrators(world, workspace, 'members.changed');
    tellAdministrators(world, workspace, 'subscription.changed');
  };

  // Searches the users of all workspaces and ignores case. `owner` is the member being changed,
  // who may submit their present address again.
  const expectFreeContact = (email: string, owner: Member) => {
    const isTaken = [...world.users.values()].some(
      (user) => user !== owner && user.membership?.contactAddress?.toLowerCase() === email.toLowerCase(),
    );
    if (isTaken) refuse(409, 'User with this contact email already exists');
  };

  // Yields the active addresses of the other members who are not deleted. The delete route checks
  // its target against the same list that the client is offered.
  const forwardTargets = (admin: Administrator, memberId: string) =>
    membersOf(world, admin.workspace)
      .filter((user) => user.id !== memberId && !user.membership?.deleted)
      .flatMap((user) =>
        user.addresses
          .filter((address) => address.active)
          .map(({ id, address }) => ({ addressId: id, address, memberFullName: user.name })),
      );

  app.get('/v1/members', (c) => {
    const { workspace } = caller(c);
    const { activityStatusFilter = 'all' } = readQuery(c, {
      activityStatusFilter: optional(oneOf('active', 'deleted', 'all')),
    });
    // For `active` the comparison asks for `deleted === false`, for `deleted` it asks for `true`.
    const members = (membersOf(world, workspace) as Member[]).filter(
      ({ membership }) =>
        activityStatusFilter === 'all' || membership.deleted === (activityStatusFilter === 'deleted'),
    );
    return c.json({ members: members.map(toListedMember) });
  });

  app.post('/v1/members', async (c) => {
    const admin = caller(c);
    gate.admit(c, { failsOpen: true });
    const body = await readBody(c, {
      fullName: filledText,
      domainId: filledText,
      username: text,
      role: oneOf('admin', 'member'),
      password: hash,
    });
    const domain =
      admin.workspace.domains.find(({ id }) => id === body.domainId) ?? notFound('Domain not found');
    // An administrator who is not the owner can add plain members only, and only in their own
    // domain.
    if (
      admin.membership.role === 'admin' &&
      (body.role === 'admin' || domain.id !== admin.membership.domainId)
    ) {
      refuse(403, 'Access denied');
    }
    expectFreeName(world, body.username, domain.title, 'workspace');
    expectFreeSeat(world, admin.workspace);
    const address = `${body.username}@${domain.title}`;
    // `needChangePassword` starts as true because the password was chosen by somebody else. While
    // it is set, the patch route can still replace that password.
    const { id } = addUser(world, {
      name: body.fullName,
      address,
      passwordHash: body.password,
      membership: {
        workspaceId: admin.workspace.id,
        domainId: domain.id,
        role: body.role,
        contactAddress: null,
        needChangePassword: true,
        signInLocked: false,
        deleted: false,
        purgeAt: null,
        forwardToAddressId: null,
        escrowCopy: null,
      },
    });
    tellSeatsChanged(admin);
    return c.json({ userId: id, address });
  });

  app.get('/v1/members/:id', (c) => {
    const { workspace } = caller(c);
    return c.json({ result: toMember(getMember(world, workspace, c.req.param('id'))) });
  });

  app.get('/v1/members/:id/forward-addresses', (c) => {
    const admin = caller(c);
    const { id } = getMember(world, admin.workspace, c.req.param('id'));
    return c.json({ addresses: forwardTargets(admin, id) });
  });

  app.get('/v1/members/:id/escrow', (c) => {
    const admin = caller(c);
    // Checked before the lookup, so others than the owner are refused whether or not the member
    // exists.
    expectOwner(admin);
    const { escrowCopy } = getMember(world, admin.workspace, c.req.param('id')).membership;
    return c.json({
      escrow: escrowCopy && {
        publicKey: escrowCopy.publicKey,
        encryptedByWorkspaceKeySeedPhrase: escrowCopy.sealed,
      },
    });
  });

  const rename = (member: Member, username: string) => {
    const main = mainAddress(member);
    const [local, domain] = main.address.split('@') as [string, string];
    // An unchanged name ends here, before the check for free names could object to an address that
    // the member already holds.
    if (username === local) return;
    expectFreeName(world, username, domain, 'workspace', {
      sentence: 'User with this address already exists',
    });
    main.address = `${username}@${domain}`;
    member.username = main.address;
    // Registers the new address as taken. The previous one is not released here.
    world.takenAddresses.add(main.address);
  };

  app.patch('/v1/members/:id', async (c) => {
    const admin = caller(c);
    const member = target(admin, c);
    const body = await readBody(c, CHANGES);
    expectOneKind(body);
    const { membership } = member;
    // Sending the current role again is not a change, so an administrator may include it in an
    // edit. A real change needs the owner, and the owner's own role is fixed.
    if (body.role !== undefined && body.role !== membership.role) {
      expectOwner(admin);
      if (membership.role === 'owner') refuse(403, 'Access denied');
    }
    // An empty string skips this check, because it means removal: further down it is stored as
    // `null`.
    if (body.contactEmail) expectFreeContact(body.contactEmail, member);
    if (body.username !== undefined) rename(member, body.username);
    if (body.fullName !== undefined) {
      member.name = body.fullName;
      mainAddress(member).name = body.fullName;
    }
    if (body.contactEmail !== undefined) membership.contactAddress = body.contactEmail || null;
    if (body.role !== undefined) membership.role = body.role;
    if (body.unlockSignIn) membership.signInLocked = false;
    if (body.password !== undefined) {
      // Once the member has set a password of their own, administrators can't overwrite it.
      // Refusing this late leaves no half-made edit, since `expectOneKind` has ensured that a
      // password comes alone.
      if (!membership.needChangePassword) {
        refuse(409, 'Member has already completed the onboarding and manages their own password');
      }
      member.passwordHash = body.password;
      // Whoever signed in with the old password has to sign in again.
      endSessionsOf(world, member.id);
    }
    world.events.send(member.id, 'profile.changed', undefined, { exceptSession: authorSession(c, world) });
    tellAdministrators(world, admin.workspace, 'members.changed');
    return c.json({ result: toMember(member) });
  });

  app.delete('/v1/members/:id', async (c) => {
    const admin = caller(c);
    // Uses the plain lookup and not `target`, so that the owner and the caller get their specific
    // refusals before the general permission check.
    const member = getMember(world, admin.workspace, c.req.param('id'));
    const { forwardToAddressId, immediate } = await readBody(c, {
      forwardToAddressId: optional(filledText),
      immediate: bool,
    });
    if (member.membership.role === 'owner') refuse(403, 'Owner can not be deleted');
    if (member.id === admin.user.id) refuse(403, 'You can not delete yourself');
    expectMayChange(admin, member);
    // A member who is already marked can be deleted again only with `immediate`, which removes
    // them for good.
    if (member.membership.deleted && !immediate) refuse(409, 'Member is already deleted');
    const isTarget = forwardTargets(admin, member.id).some(
      ({ addressId }) => addressId === forwardToAddressId,
    );
    // Without a forwarding address `isTarget` is false as well, hence the check that one was
    // given.
    if (forwardToAddressId && !isTarget) notFound('Address not found');

    Object.assign(member.membership, {
      deleted: true,
      purgeAt: world.clock.now() + KEPT_MS,
      forwardToAddressId: forwardToAddressId ?? null,
    });
    endSessionsOf(world, member.id);
    // Takes the user out of the world at once, without the 30 days. The local object remains, so
    // the answer can still describe the member.
    if (immediate) world.users.delete(member.id);
    tellSeatsChanged(admin);
    return c.json({ result: toMember(member) });
  });

  app.post('/v1/members/:id/restore', async (c) => {
    const admin = caller(c);
    const member = target(admin, c);
    await expectNoBody(c);
    const { membership } = member;
    if (!membership.deleted) refuse(409, 'Member is not deleted');
    // The window closes at `purgeAt` itself, not after it.
    if (membership.purgeAt !== null && membership.purgeAt <= world.clock.now()) {
      refuse(409, 'Member can no longer be restored, the retention window has closed');
    }
    // Restoring needs a free seat just as adding does, because others may have filled the
    // workspace in the meantime.
    expectFreeSeat(world, admin.workspace);
    // Clears the forwarding together with the mark; a restored member receives their own mail
    // again.
    Object.assign(membership, { deleted: false, purgeAt: null, forwardToAddressId: null });
    tellSeatsChanged(admin);
    return c.json({ result: toMember(member) });
  });

  app.post('/v1/members/:id/invite/send', async (c) => {
    const admin = caller(c);
    const member = target(admin, c);
    const { contactEmail } = await readBody(c, { contactEmail: filledText });
    expectFreeContact(contactEmail, member);
    // The invited address also becomes the member's contact address, which is why it had to be
    // free.
    member.membership.contactAddress = contactEmail;
    const token = `invite-${newToken()}`;
    world.invitations.set(token, { userId: member.id, expiresAt: world.clock.now() + INVITATION_MS });
    // The link states its expiry in whole seconds, rounded down, while the stored invitation
    // counts in milliseconds.
    const query = new URLSearchParams({
      token,
      address: mainAddress(member).address,
      expiredAt: String(Math.floor((Date.now() + INVITATION_MS) / 1000)),
    });
    // Kept under the member's id, so a new invitation replaces the entry of the one before.
    world.mailedCodes.set(member.id, {
      kind: 'invitation',
      link: `${INVITATION_PAGE}?${query}`,
      token,
      to: contactEmail,
      at: new Date().toISOString(),
    });
    tellAdministrators(world, admin.workspace, 'members.changed');
    return c.json({ invitationSent: true });
  });
}

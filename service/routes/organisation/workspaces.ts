/*
 * Registers the routes with which an administrator reads a workspace, sets its escrow key and
 * schedules, cancels or carries out its deletion. Handlers turn the session into an
 * `Administrator` through `caller`, or through `target` when the path names a workspace. Changes
 * are written straight into the workspace object held by `world`, then announced to the
 * administrators. The deletion routes check the owner first, then the signature, then the state,
 * and write last. Deletion here only sets times; `isGone` compares them with the world's clock to
 * decide when the workspace stops being visible.
 */
import type { App, Call } from '../../http/app';
import { notFound, refuse, refuseFields } from '../../http/refusal';
import { expectNoBody, int, publicKey, readBody, sealed, signature } from '../../http/schema';
import { escrowIndex } from '../../keys';
import { isFreshlySignedBy } from '../../world/keyMaterial';
import { endSessionsOf, signedIn } from '../../world/sessions';
import type { Domain, Workspace } from '../../world/types';
import { storageLimit, usedStorage } from '../../world/users';
import {
  type Administrator,
  administrator,
  expectOwner,
  membersOf,
  seatsOf,
  tellAdministrators,
} from '../../world/workspaces';
import type { World } from '../../world/world';
import { expectSigned } from './memberFactors';

/**
 * A user counts as close to the limit from this share of the storage up to, but not including, 1.
 * With a limit of 10 GB, 9 GB used is close and 10 GB is out.
 */
const ALMOST_FULL = 0.9;
/** A workspace is shown as being deleted for this long, then removed. */
const FAREWELL_MS = 60_000;

const toDate = (time: number | null) => (time === null ? null : new Date(time).toISOString());

export function addWorkspaceRoutes(app: App, world: World): void {
  const caller = (c: Call): Administrator => administrator(world, signedIn(c, world).user);

  // An immediate deletion takes precedence over a scheduled one, and with neither time set the
  // workspace is never gone. With `destroyingAt` at 1,000,000 it stays visible until 1,059,999 and
  // is gone from 1,060,000.
  const isGone = ({ destroyingAt, deletionScheduledAt }: Workspace) => {
    const end = destroyingAt ?? deletionScheduledAt;
    return end !== null && end + FAREWELL_MS <= world.clock.now();
  };

  /** The caller's own workspace. Any other id is refused as unknown. */
  const target = (c: Call): Administrator => {
    const admin = caller(c);
    // A workspace whose farewell time is over gets the same answer as a foreign id, so handlers
    // that use `target` need no check of their own.
    if (admin.workspace.id !== c.req.param('id') || isGone(admin.workspace)) notFound('Workspace not found');
    return admin;
  };

  // Deleted members can still be restored, so they may remain among the members. They are left out
  // here to keep them out of the user and address counts.
  const activeMembers = (workspace: Workspace) =>
    membersOf(world, workspace).filter((user) => !user.membership?.deleted);

  // Addresses are counted by the domain of their user's membership, not by the text of the
  // address. Two active members of a domain with one and three addresses give 4, and a domain
  // without members gives 0.
  const toOverviewDomain = (workspace: Workspace, { id, title, status, validUntil }: Domain) => ({
    title,
    status,
    ...(validUntil && { validUntil }),
    addressCount: activeMembers(workspace)
      .filter((user) => user.membership?.domainId === id)
      .reduce((sum, user) => sum + user.addresses.length, 0),
  });

  app.get('/v1/workspaces', (c) => {
    const { workspace } = caller(c);
    const { id, deletionScheduledAt, destroyingAt } = workspace;
    const record = {
      id,
      deletionScheduledAt: toDate(deletionScheduledAt),
      destroyingAt: toDate(destroyingAt),
    };
    // Unlike the routes with an id, this one answers with an empty list when the workspace is
    // gone, not with a refusal.
    return c.json({ workspaces: isGone(workspace) ? [] : [record] });
  });

  app.get('/v1/workspaces/:id/overview', (c) => {
    const { workspace } = target(c);
    const { plan, domains, deletionScheduledAt } = workspace;
    // One share per active member, so its length is also the number of active users. Shares of
    // 0.2, 0.95 and 1.2 give three active, one close to the limit and one out of it; nobody is in
    // both of the last two groups.
    const fill = activeMembers(workspace).map((user) => usedStorage(user) / storageLimit(world, user));
    return c.json({
      domains: domains.map((domain) => toOverviewDomain(workspace, domain)),
      users: {
        active: fill.length,
        closeToStorageLimit: fill.filter((share) => share >= ALMOST_FULL && share < 1).length,
        outOfStorageLimit: fill.filter((share) => share >= 1).length,
        ghostSeats: 0,
      },
      seats: seatsOf(world, workspace),
      subscription: {
        status: plan.status,
        ...(plan.message && { message: plan.message }),
        tariffTitle: plan.title,
        nextPaymentDate: plan.nextPaymentAt,
        ...(plan.scheduledDowngrade && { scheduledDowngrade: plan.scheduledDowngrade }),
      },
      notifications: deletionScheduledAt === null ? [] : [{ type: 'workspace_deleted', level: 'critical' }],
    });
  });

  app.get('/v1/domains', (c) => c.json({ domains: caller(c).workspace.domains }));

  app.get('/v1/subscriptions/usage', (c) => {
    const { workspace } = caller(c);
    // The id arrives in the query here, while `target` reads it from the path, so the comparison
    // is made by hand. A missing `workspaceId` is refused as well.
    if (c.req.query('workspaceId') !== workspace.id) notFound('Workspace not found');
    return c.json({ seats: seatsOf(world, workspace) });
  });

  app.get('/v1/subscriptions/overview', (c) => {
    const { plan } = caller(c).workspace;
    if (plan.status === 'canceled' || plan.status === 'refunded') notFound('No active plan');
    const next = plan.scheduledDowngrade?.tariffTitle;
    return c.json({
      currentTariffTitle: plan.title,
      ...(next && { scheduledForNextPeriodTariffTitle: next }),
      finishedAt: plan.nextPaymentAt,
      tariffLimits: { storagePerUser: plan.storagePerUser },
    });
  });

  app.put('/v1/workspaces/:id/escrow', async (c) => {
    const admin = target(c);
    expectOwner(admin);
    const { user, membership, workspace } = admin;
    const body = await readBody(c, {
      workspacePublicKey: publicKey,
      workspaceDerivePath: int,
      encryptedByWorkspaceKeySeedPhrase: sealed,
      signature,
      issuedAt: int,
    });
    // The path is not the client's choice: it must equal the index computed from the workspace id.
    // That way the owner's phrase and the id are enough to derive the escrow key again.
    if (body.workspaceDerivePath !== escrowIndex(workspace.id)) {
      refuseFields(['workspaceDerivePath does not follow from the workspace id']);
    }
    if (!isFreshlySignedBy(user, `workspace:escrow${workspace.id}`, body.signature, body.issuedAt)) {
      refuse(403, 'Bad signature');
    }
    // The escrow key can be set once. Membership copies record the public key they were sealed
    // for, so replacing the key would leave existing copies tied to the old one.
    if (workspace.escrow) refuse(409, 'Workspace already has an escrow key');
    workspace.escrow = { publicKey: body.workspacePublicKey, derivePath: body.workspaceDerivePath };
    // The owner's own sealed phrase is stored in the same step as the key, so the workspace does
    // not get an escrow key without the owner's copy.
    membership.escrowCopy = {
      publicKey: body.workspacePublicKey,
      sealed: body.encryptedByWorkspaceKeySeedPhrase,
    };
    tellAdministrators(world, workspace, 'workspace.changed');
    return c.json({ success: true });
  });

  app.delete('/v1/workspaces/:id/schedule', async (c) => {
    const admin = target(c);
    expectOwner(admin);
    const { workspace } = admin;
    await expectSigned(c, admin, `workspace:schedule-deletion${workspace.id}`);
    if (workspace.deletionScheduledAt !== null) refuse(409, 'Deletion is already scheduled');
    // The workspace runs on until the next payment date. The text is parsed to milliseconds
    // because `isGone` and the restore route compare it with the clock; `toDate` turns it back for
    // the response.
    workspace.deletionScheduledAt = Date.parse(workspace.plan.nextPaymentAt);
    tellAdministrators(world, workspace, 'workspace.changed');
    return c.json({ success: true });
  });

  // Marks the workspace and leaves the sessions to the callers. It checks neither owner nor
  // signature, so both must be checked before the call. A second call is refused, which keeps the
  // first time and does not prolong the farewell.
  const destroy = ({ workspace }: Administrator) => {
    if (workspace.destroyingAt !== null) refuse(409, 'Workspace is already being deleted');
    workspace.destroyingAt = world.clock.now();
    tellAdministrators(world, workspace, 'workspace.changed');
  };

  app.delete('/v1/workspaces/:id/immediately', async (c) => {
    const admin = target(c);
    expectOwner(admin);
    await expectSigned(c, admin, `workspace:delete${admin.workspace.id}`);
    destroy(admin);
    // Sessions end only after `destroy` has succeeded, so a refused request leaves the caller
    // signed in. Other members keep their sessions on this route.
    endSessionsOf(world, admin.user.id);
    return c.json({ success: true });
  });

  app.delete('/v1/workspaces/destroy', async (c) => {
    const admin = caller(c);
    expectOwner(admin);
    // This path carries no workspace id, so the signature is bound to the user's id.
    await expectSigned(c, admin, `enterprise:account-destroy${admin.user.id}`);
    destroy(admin);
    // Goes through `membersOf` and not `activeMembers`, so the sessions of members marked as
    // deleted are ended too.
    for (const member of membersOf(world, admin.workspace)) endSessionsOf(world, member.id);
    return c.json({ success: true });
  });

  app.patch('/v1/workspaces/:id/restore', async (c) => {
    const admin = target(c);
    expectOwner(admin);
    const { workspace } = admin;
    await expectNoBody(c);
    const { deletionScheduledAt, destroyingAt } = workspace;
    // An immediate deletion cannot be undone, and a scheduled one only before its time: at exactly
    // that time it is already refused. During the farewell minute the answer is this 409;
    // afterwards `target` answers first with not found.
    if (destroyingAt !== null || (deletionScheduledAt !== null && deletionScheduledAt <= world.clock.now())) {
      refuse(409, 'Workspace is no longer available for restore');
    }
    if (deletionScheduledAt === null) refuse(409, 'No deletion is planned for the workspace');
    workspace.deletionScheduledAt = null;
    tellAdministrators(world, workspace, 'workspace.changed');
    return c.json({ success: true });
  });
}

import { notFound, refuse } from '../http/refusal';
import type { Membership, User, Workspace } from './types';
import type { World } from './world';

export function workspaceOf(world: World, user: User): Workspace | null {
  return world.workspaces.find((workspace) => workspace.id === user.membership?.workspaceId) ?? null;
}

/** The key with which members encrypt their phrases for the workspace. Empty until the owner has stored one. */
export function escrowKeyOf(world: World, user: User): string {
  return workspaceOf(world, user)?.escrow?.publicKey ?? '';
}

export function escrowSeedsOf(world: World, user: User) {
  const workspace = workspaceOf(world, user);
  if (!workspace) return null;
  const publicKey = workspace.escrow?.publicKey ?? null;
  const isCurrent = publicKey !== null && user.membership?.escrowCopy?.publicKey === publicKey;
  return { publicKey, status: isCurrent ? 'current' : 'missing' };
}

export function membersOf(world: World, workspace: Workspace): User[] {
  return [...world.users.values()].filter((user) => user.membership?.workspaceId === workspace.id);
}

type OrganisationEvent = 'members.changed' | 'workspace.changed' | 'subscription.changed';

/** Sends an event to the owner and the administrators of a workspace. */
export function tellAdministrators(world: World, workspace: Workspace, event: OrganisationEvent): void {
  for (const user of membersOf(world, workspace)) {
    if (user.membership?.role !== 'member') world.events.send(user.id, event);
  }
}

export interface Administrator {
  user: User;
  membership: Membership;
  workspace: Workspace;
}

/** Checks that the user is the owner or an administrator of a workspace. */
export function administrator(world: World, user: User): Administrator {
  const workspace = workspaceOf(world, user);
  if (!workspace || !user.membership || user.membership.role === 'member') refuse(403, 'Access denied');
  return { user, membership: user.membership, workspace };
}

export function expectOwner({ membership }: Administrator): void {
  if (membership.role !== 'owner') refuse(403, 'Access denied');
}

export type Member = User & { membership: Membership };

export function getMember(world: World, workspace: Workspace, id: string): Member {
  const user = world.users.get(id);
  if (user?.membership?.workspaceId !== workspace.id) notFound('Member not found');
  return user as Member;
}

/** The owner may change every member, an administrator only plain members of their own domain. */
export function expectMayChange({ membership }: Administrator, member: Member): void {
  const isOwnMember =
    member.membership.role === 'member' && member.membership.domainId === membership.domainId;
  if (membership.role !== 'owner' && !isOwnMember) refuse(403, 'Access denied');
}

export function seatsOf(world: World, workspace: Workspace) {
  const used = membersOf(world, workspace).filter((user) => !user.membership?.deleted).length;
  return { used, paid: workspace.plan.seatsPaid, limit: workspace.plan.seatsLimit };
}

export function expectFreeSeat(world: World, workspace: Workspace): void {
  const { used, paid } = seatsOf(world, workspace);
  if (used >= paid) refuse(402, 'No free seats');
}

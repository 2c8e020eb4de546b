import type { User, Workspace } from './types';
import type { World } from './world';

export function workspaceOf(world: World, user: User): Workspace | null {
  return world.workspaces.find((workspace) => workspace.id === user.membership?.workspaceId) ?? null;
}

/** The key that members seal their phrases to; empty while the owner has stored none. */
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

export type OrganisationEvent = 'members.changed' | 'workspace.changed' | 'subscription.changed';

/** Tells those who run a workspace that it changed. */
export function tellAdministrators(world: World, workspace: Workspace, event: OrganisationEvent): void {
  for (const user of membersOf(world, workspace)) {
    if (user.membership?.role !== 'member') world.events.send(user.id, event);
  }
}

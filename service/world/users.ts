/*
 * Answers read-only questions about users: which address is theirs, who receives mail for one,
 * whom a login means and how full a mailbox is. Addresses typed by a caller are trimmed and
 * lower-cased before the comparison, but stored ones are compared as they are and so must be in
 * lower case to be found.
 */
import type { Address, User } from './types';
import type { World } from './world';

export const PERSONAL_DOMAIN = 'vorlix.example';

const GIB = 1024 ** 3;

/**
 * Needs an address marked `main` on the user. `findByLogin` reads the result without a check and
 * would throw without one.
 */
export function mainAddress(user: User): Address {
  return user.addresses.find((address) => address.main)!;
}

export function ownsAddress(user: User, address: string): Address | undefined {
  const wanted = address.trim().toLowerCase();
  return user.addresses.find((own) => own.address === wanted);
}

export interface Recipient {
  user: User;
  address: Address;
}

/**
 * Follows a forward one step: a colleague who is deleted too gives null, not their own forward. A
 * null id matches no address.
 */
function findAddressById(world: World, id: string | null): Recipient | null {
  for (const user of world.users.values()) {
    const address = user.addresses.find((own) => own.id === id);
    if (address?.active && !user.membership?.deleted) return { user, address };
  }
  return null;
}

/**
 * Finds the user who receives mail for an address. Inactive addresses receive none. The mail of a deleted member may go
 * to a colleague.
 */
export function findRecipient(world: World, address: string): Recipient | null {
  for (const user of world.users.values()) {
    const own = ownsAddress(user, address);
    if (!own?.active) continue;
    return user.membership?.deleted
      ? findAddressById(world, user.membership.forwardToAddressId)
      : { user, address: own };
  }
  return null;
}

/** Finds a personal account by its name or whole address, a member only by the whole address. */
export function findByLogin(world: World, login: string): User | null {
  const wanted = login.trim().toLowerCase();
  for (const user of world.users.values()) {
    if (user.username === wanted || mainAddress(user).address === wanted) return user;
  }
  return null;
}

export function storageLimit(world: World, user: User): number {
  // For a personal account the id is undefined and matches no workspace, so `plus` decides below.
  const workspace = world.workspaces.find((candidate) => candidate.id === user.membership?.workspaceId);
  if (workspace) return workspace.plan.storagePerUser;
  return user.plus ? 10 * GIB : GIB;
}

export function usedStorage(user: User): number {
  let used = user.otherStorage;
  for (const message of user.messages.values()) {
    used += message.text.length + message.html.reduce((sum, part) => sum + part.length, 0);
    for (const file of message.files) used += file.size;
  }
  return used;
}

export function isStorageFull(world: World, user: User): boolean {
  return usedStorage(user) >= storageLimit(world, user);
}

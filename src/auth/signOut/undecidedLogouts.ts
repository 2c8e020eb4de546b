import { tryLock } from '@/platform/windowLocks';
import { readUntoldLogouts } from './untoldLogouts';

const tryDecision = (userId: string) => tryLock(`logout:${userId}`, { onWanted: () => {} }).catch(() => null);

/** Runs `decide`. Until it ends, no window that opens meanwhile finishes the account's logout. */
export async function whileUndecided<Result>(userId: string, decide: () => Promise<Result>): Promise<Result> {
  const decision = await tryDecision(userId);
  try {
    return await decide();
  } finally {
    decision?.release();
  }
}

let undecided: readonly string[] = [];

/**
 * Finds the logouts that another window is still preparing: the user may decide to stay. Called before the start
 * finishes those that were cut off.
 */
export async function findUndecidedLogouts(): Promise<void> {
  const userIds = readUntoldLogouts();
  const decisions = await Promise.all(userIds.map(tryDecision));
  undecided = userIds.filter((_userId, index) => decisions[index] === null);
  for (const decision of decisions) decision?.release();
}

export const readCutOffLogouts = (): string[] =>
  readUntoldLogouts().filter((userId) => !undecided.includes(userId));

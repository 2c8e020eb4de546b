import type { AccountGuard } from './accountGuard';

interface Turn {
  guard: AccountGuard;
  done: Promise<unknown>;
}

const turns = new Map<string, Turn>();

/**
 * Does one after another what concerns the same thing, so that the last wish is the one that holds. Null when the account
 * has left before its turn came: nothing was done then. Nobody waits for what was begun for another account.
 */
export function inTurn<Result>(
  name: string,
  guard: AccountGuard,
  act: () => PromiseLike<Result>,
): Promise<Result | null> {
  const begin = async () => (guard.isCurrent() ? act() : null);
  const before = turns.get(name);
  const done = before?.guard.isCurrent() ? before.done.then(begin, begin) : begin();
  turns.set(name, { guard, done });
  const leave = () => {
    if (turns.get(name)?.done === done) turns.delete(name);
  };
  done.then(leave, leave);
  return done;
}

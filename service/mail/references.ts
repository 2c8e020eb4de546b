import type { User } from '../world/types';
import type { World } from '../world/world';
import { findMessage, markOf, setFlags } from './store';
import type { Message, Reference } from './types';

/** Finds the message of a reference, also after it was moved to another folder. */
export function findReferenced(user: User, reference: Reference | undefined): Message | undefined {
  if (!reference) return undefined;
  const named = findMessage(user, reference.mailbox, reference.id);
  if (named && (!reference.msgid || named.msgid === reference.msgid)) return named;
  return [...user.messages.values()].find((message) => reference.msgid && message.msgid === reference.msgid);
}

export function threadOf(user: User, reference: Reference | undefined): string | undefined {
  return findReferenced(user, reference)?.thread ?? reference?.thread;
}

/** Marks the original message as answered or forwarded. The returned function undoes the mark if it was new. */
export function markReferenced(world: World, user: User, reference: Reference | undefined): () => void {
  const original = findReferenced(user, reference);
  if (!original || !reference) return () => {};
  const mark = markOf(reference.action);
  const before = original[mark];
  setFlags(world, user, [original], { [mark]: true });
  return () => {
    if (!before) setFlags(world, user, [original], { [mark]: false });
  };
}

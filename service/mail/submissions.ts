/*
 * Sends a letter in two stages, so that the sender can still take it back. `submit` changes the
 * sender's own mailbox at once and puts a submission into `world.queue`; no recipient has a copy
 * yet. `startWindow` must follow, because only it sets the timer that calls `deliver`. Both
 * `deliver` and `takeBack` remove the submission from the queue.
 */
import type { User } from '../world/types';
import { ownsAddress } from '../world/users';
import { nextId, type Submission, type World } from '../world/world';
import { post } from './delivery';
import { saveDraft, takeDraft } from './drafts';
import { findReferenced, markReferenced, threadOf } from './references';
import { addMessage, deleteMessage, systemFolder } from './store';
import type { Letter, Message, Reference } from './types';

const AFTER_START_MS = 70_000;
const AFTER_ANSWER_MS = 15_000;

export interface Sending {
  letter: Letter;
  reference?: Reference;
  draftId?: number;
  /** When the request began, in real time. */
  beganAt: number;
}

function deliverAll(world: World, user: User, { letter, reference }: Sending): void {
  // The message id that came with the reference wins; the user's own mailbox is searched only
  // without one.
  const answers = reference?.msgid ?? findReferenced(user, reference)?.msgid;
  const everyone = [...letter.to, ...letter.cc, ...letter.bcc].map((person) =>
    person.address.trim().toLowerCase(),
  );
  // The set gives one copy to an address that stands in both To and Cc, or differs only in case or
  // outer spaces.
  for (const address of new Set(everyone)) post(world, letter, address, { answers });
}

/** Makes all changes of sending at once, except for the delivery. That follows when the time to undo is over. */
export function submit(
  world: World,
  user: User,
  sending: Sending,
): { submission: Submission; sent: Message } {
  const { letter, reference, draftId, beganAt } = sending;
  const sent = addMessage(world, user, {
    ...letter,
    folder: systemFolder(user, 'Sent Mail').id,
    thread: threadOf(user, reference),
    seen: true,
    secret: letter.from.secret,
    addressId: ownsAddress(user, letter.from.address)!.id,
  });
  const draft = takeDraft(user, draftId);
  if (draft) deleteMessage(world, user, draft);
  const unmark = markReferenced(world, user, reference);

  // The time already spent on the request counts: if it began 2 s ago, `dueAt` is 68 s from now.
  const submission: Submission = {
    id: nextId(world, 'submission'),
    userId: user.id,
    dueAt: world.clock.now() - (Date.now() - beganAt) + AFTER_START_MS,
    // Does nothing until `startWindow` replaces it, so `takeBack` also works before a timer
    // exists.
    callOff: () => {},
    deliver() {
      world.queue.delete(submission.id);
      deliverAll(world, user, sending);
    },
    takeBack() {
      submission.callOff();
      world.queue.delete(submission.id);
      deleteMessage(world, user, sent);
      unmark();
      // For an encrypted letter the draft's HTML is restored instead of the letter's, and the key
      // is dropped from the settings.
      const { encryptionType, encryptedContent } = letter;
      const { key: _, ...choices } = encryptedContent ?? {};
      return saveDraft(world, user, {
        ...letter,
        html: (encryptionType ? draft?.html : letter.html)?.join('') ?? '',
        encryptionType,
        encryptedContent: encryptedContent && choices,
        reference,
      });
    },
  };
  world.queue.set(submission.id, submission);
  return { submission, sent };
}

/** Starts the time in which the sender can undo. Called when the client has its answer or has disconnected. */
export function startWindow(world: World, submission: Submission): void {
  // Leaves at least 15 s after the answer: with 5 s left, `dueAt` moves 10 s later.
  submission.dueAt = Math.max(submission.dueAt, world.clock.now() + AFTER_ANSWER_MS);
  submission.callOff = world.clock.at(submission.dueAt, () => submission.deliver());
}

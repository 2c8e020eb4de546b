import type { DraftReferenceAction, FullMessage, SavedDraftRef } from '@/mail/records';
import { saysWhatWasLost } from '../copies/findCopy';
import type { Letter } from '../letter';

const isSamePlace = (one: SavedDraftRef, other: SavedDraftRef) =>
  one.id === other.id && one.mailbox === other.mailbox;

/** Whether that draft is the letter's, as far as that can be told: it may have come from a save without an answer. */
export function isDraftOf(letter: Letter, place: SavedDraftRef, message?: FullMessage): boolean {
  const { draft, olderDrafts, lostSave } = letter;
  if ([...olderDrafts, ...(draft ? [draft] : [])].some((own) => isSamePlace(own, place))) return true;
  if (!message) return false;
  if (lostSave && saysWhatWasLost(message, lostSave)) return true;
  // Taken back, it becomes a draft of which nobody may have been told yet.
  const { place: now } = letter;
  return now.at === 'sending' && now.undo === 'pressed' && saysWhatWasLost(message, now.trace);
}

interface Answered {
  mailbox: string;
  id: number;
}

/** A reply to one and a reply to all stand in for each other. */
export const isAnswerTo = (
  { reference }: Pick<Letter, 'reference'>,
  { mailbox, id }: Answered,
  action: DraftReferenceAction,
): boolean =>
  reference?.mailbox === mailbox &&
  reference.id === id &&
  (reference.action === 'forward') === (action === 'forward');

import type { DraftReferenceAction, FullMessage, SavedDraftRef } from '@/mail/records';
import { saysWhatWasLost } from '../copies/findCopy';
import type { Letter } from '../letter';

const isSamePlace = (one: SavedDraftRef, other: SavedDraftRef) =>
  one.id === other.id && one.mailbox === other.mailbox;

/**
 * Whether the draft belongs to the letter. If the answer to a save was lost, the letter doesn't know the draft's id:
 * then the content of `message` tells.
 */
export function isDraftOf(letter: Letter, place: SavedDraftRef, message?: FullMessage): boolean {
  const { draft, olderDrafts, lostSave } = letter;
  const known = [...olderDrafts, draft, lostSave?.announced];
  if (known.some((own) => own && isSamePlace(own, place))) return true;
  if (!message) return false;
  if (lostSave && saysWhatWasLost(message, lostSave)) return true;
  // A cancelled letter becomes a draft, whose id may not be known yet.
  const { place: now } = letter;
  return now.at === 'sending' && now.undo === 'pressed' && saysWhatWasLost(message, now.trace);
}

interface Answered {
  mailbox: string;
  id: number;
}

/** "Reply" and "Reply all" lead to the same letter. */
export const isAnswerTo = (
  { reference }: Pick<Letter, 'reference'>,
  { mailbox, id }: Answered,
  action: DraftReferenceAction,
): boolean =>
  reference?.mailbox === mailbox &&
  reference.id === id &&
  (reference.action === 'forward') === (action === 'forward');

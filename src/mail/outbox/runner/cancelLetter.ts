import type { ApiError } from '@/api/types';
import type { SavedDraftRef } from '@/mail/records';
import { findCopy } from '../copies/findCopy';
import type { Fate } from '../letter';
import { insist, LONG_PATIENCE_MS } from './insist';
import { pause } from './lookForCopy';
import { findDraft } from './ownDrafts';
import { isPassing, type LetterAtWork } from './work';

/** The service delivers the letter after about a minute. The network may return before that. */
const CANCELS_AFTER_MS = [0, 2000, 4000, 8000];

type Answer = { draft: SavedDraftRef | null } | 'too late' | 'unclear';

/** Cancels the delivery of an accepted letter. Ends in "canceled", "tooLate" or "cancelUnclear". */
export async function cancelLetter(
  work: LetterAtWork,
  copy: SavedDraftRef,
  submissionId: string,
): Promise<void> {
  // The service can't read encrypted mail, so the draft that it makes of the letter may lack the text. The device must
  // have it.
  await work.keep();
  const answer = await cancel(work, copy, submissionId);
  if (answer === 'unclear') return work.hear({ type: 'cancelUnclear' });
  if (answer === 'too late') return work.hear({ type: 'tooLate' });
  const draft = answer.draft ?? (await findMadeDraft(work));
  if (draft) work.named.add(draft);
  // Cancelling has stopped only one of two copies if the network has repeated the request.
  const twin = await findOtherCopy(work);
  work.hear(twin ? { type: 'doubleCanceled', copy: twin, draft } : { type: 'canceled', draft });
}

/**
 * The service has the letter twice: cancels the one whose submission is known. Ends in "doubleCanceled", or in
 * "copyFound" if both are on their way.
 */
export async function cancelDouble(
  work: LetterAtWork,
  { copy, submissionId, twin }: Omit<Extract<Fate, { is: 'doubled' }>, 'is'>,
): Promise<void> {
  work.named.add(twin);
  const answer = await cancel(work, copy, submissionId);
  // `copy` may have been cancelled, too. The other one certainly wasn't.
  if (answer === 'unclear' || answer === 'too late') return work.hear({ type: 'copyFound', copy: twin });
  const draft = answer.draft ?? (await findMadeDraft(work));
  if (draft) work.named.add(draft);
  work.hear({ type: 'doubleCanceled', copy: twin, draft });
}

/**
 * Asks again while no answer comes. A refusal may only mean that an earlier call has cancelled the letter: this one's, or
 * one that the network has repeated. The copy in Sent Mail tells.
 */
async function cancel(work: LetterAtWork, copy: SavedDraftRef, submissionId: string): Promise<Answer> {
  const { requests, app } = work;
  const { place } = work.get();
  // Before the application was killed, it may have cancelled the letter already.
  let isAnswerLost = place.at === 'sending' && place.isResumed === true;
  for (const delay of CANCELS_AFTER_MS) {
    await pause(app.clock, delay);
    try {
      const { success, uid, mailbox } = await requests.cancel(submissionId);
      if (success) return { draft: uid !== undefined && mailbox ? { id: String(uid), mailbox } : null };
      break;
    } catch (error) {
      if (!isPassing(work, error as ApiError)) break;
      isAnswerLost = true;
    }
  }
  try {
    return (await requests.readMessage(copy)) ? 'too late' : { draft: null };
  } catch {
    return isAnswerLost ? 'unclear' : 'too late';
  }
}

async function findOtherCopy(work: LetterAtWork): Promise<SavedDraftRef | null> {
  const { place, folders } = work.get();
  if (place.at !== 'sending' || !folders.sent) return null;
  const { sent } = folders;
  return insist(work, LONG_PATIENCE_MS, () => findCopy(work, sent, place.trace), null);
}

/** The draft that the service has made of the letter, if its answer didn't name it. */
async function findMadeDraft(work: LetterAtWork): Promise<SavedDraftRef | null> {
  const { place, folders } = work.get();
  if (place.at !== 'sending' || !folders.drafts) return null;
  const { drafts } = folders;
  return insist(work, LONG_PATIENCE_MS, () => findDraft(work, drafts, place.trace), null);
}

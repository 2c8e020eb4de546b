import type { ApiError } from '@/api/types';
import type { FullMessage } from '@/mail/records';
import type { OwnDraft } from '../letter';
import { getMarkOfMessage, isSameMark } from '../requests/letterMark';
import { findLostSave } from './ownDrafts';
import { isPassing, type LetterAtWork } from './work';

/**
 * Deletes the older drafts of a letter, or all its drafts if it was sent or discarded. A draft that another device has
 * changed stays, and the user is told. One that the service refuses to delete stays, too. Ends in "cleared".
 */
export async function clearDrafts(work: LetterAtWork): Promise<void> {
  const { place } = work.get();
  const isOver = place.at === 'sent' || place.at === 'discarded';
  let isComplete = true;
  /** False when the service can't be reached. */
  const reach = async (action: () => Promise<unknown>): Promise<boolean> => {
    try {
      await action();
      return true;
    } catch (error) {
      if (!isPassing(work, error as ApiError)) return true;
      isComplete = false;
      return false;
    }
  };

  if (isOver) await reach(() => findLostSave(work));
  const { draft, olderDrafts, reference } = work.get();
  const stray = isOver && draft && place.draftId !== draft.id ? draft : null;
  if (stray && place.at === 'sent' && reference) {
    const { mailbox, id: uid, thread = '' } = reference;
    await reach(() => work.requests.detachDrafts({ mailbox, uid, thread }));
  }
  const ids: string[] = [];
  for (const own of stray ? [...olderDrafts, stray] : olderDrafts) {
    const isReached = await reach(async () => {
      const message = await work.requests.readMessage(own);
      if (!message) return;
      if (isUnchanged(message, own)) await work.requests.deleteDraft(own);
      else work.hear({ type: 'draftLost', id: own.id, isChanged: true });
    });
    if (isReached) ids.push(own.id);
  }
  work.hear({ type: 'cleared', ids, isComplete });
}

function isUnchanged(message: FullMessage, { marks }: OwnDraft): boolean {
  const mark = getMarkOfMessage(message);
  return marks.some((known) => isSameMark(known, mark));
}

import { findCopy, type LostCopy, UncertainCopyError } from '../copies/findCopy';
import { PARTED_MESSAGE } from '../messages';
import { getHtml, getMarkOfMessage } from '../requests/letterMark';
import type { LetterAtWork } from './work';

/**
 * What a letter has left in Drafts, where others write as well. Nothing is replaced or deleted that doesn't say what this
 * device knows of it.
 */

/** The answer to the first save may have been lost: a second draft would be begun beside the one that it has made. */
export function findLostSave(work: LetterAtWork): Promise<void> {
  const { lostSave, folders } = work.get();
  if (!lostSave || !folders.drafts) return Promise.resolve();
  // Of two searches at once, the second would take the draft that the first has just found for another letter's.
  const known = searches.get(lostSave);
  if (known) return known;
  const search = lookForSave(work, lostSave, folders.drafts).finally(() => searches.delete(lostSave));
  searches.set(lostSave, search);
  return search;
}

const searches = new WeakMap<LostCopy, Promise<void>>();

async function lookForSave(work: LetterAtWork, lostSave: LostCopy, folder: string): Promise<void> {
  try {
    const copy = await findCopy(work, folder, lostSave);
    const draft = copy && { id: copy.id, mailbox: copy.mailbox, marks: [copy.mark] };
    if (work.get().lostSave === lostSave) work.hear({ type: 'lostSaveFound', draft });
  } catch (error) {
    if (!(error instanceof UncertainCopyError)) throw error;
    work.hear({ type: 'lostSaveFound', draft: null });
    work.hear({ type: 'noticed', text: PARTED_MESSAGE });
  }
}

/**
 * Another device may have written the draft anew, deleted or sent it: then it isn't the letter's any more. One that says
 * what the letter is to say (`wanted`) has it from a save whose end nobody saw. Gives what the draft says now.
 */
export async function checkDraft(
  work: LetterAtWork,
  wanted?: string,
): Promise<{ html: string; isGone: boolean }> {
  const { draft } = work.get();
  if (!draft) return { html: '', isGone: false };
  const { id } = draft;
  const message = await work.requests.readMessage(draft);
  if (!message) {
    work.hear({ type: 'draftLost', id, isChanged: false });
    return { html: '', isGone: true };
  }
  work.named.noteDate(message.idate);
  const mark = getMarkOfMessage(message);
  // A save may have arrived between the question and its answer.
  const now = work.get().draft;
  const marks = [...draft.marks, ...(now?.id === id ? now.marks : [])];
  if (marks.length === 0) work.hear({ type: 'draftSays', mark });
  else if (mark !== wanted && !marks.includes(mark)) {
    work.hear({ type: 'draftLost', id, isChanged: true });
    return { html: '', isGone: false };
  }
  return { html: getHtml(message), isGone: false };
}

import { findCopy, type LostCopy } from '../copies/findCopy';
import { getHtml, getMarkOfMessage, isSameMark } from '../requests/letterMark';
import type { LetterAtWork } from './work';

/**
 * The drafts of a letter. Other devices may change them, too. The letter replaces or deletes a draft only if its
 * content is one that this device knows.
 */

/**
 * If the answer to the first save was lost, searches for the draft that it has created. Otherwise the next save would
 * create a second one.
 */
export function findLostSave(work: LetterAtWork): Promise<void> {
  const { lostSave, folders } = work.get();
  if (!lostSave || !folders.drafts) return Promise.resolve();
  // Two searches must not run at once: each ignores the drafts that another search has found.
  const known = searches.get(lostSave);
  if (known) return known;
  const search = lookForSave(work, lostSave, folders.drafts).finally(() => searches.delete(lostSave));
  searches.set(lostSave, search);
  return search;
}

const searches = new WeakMap<LostCopy, Promise<void>>();

async function lookForSave(work: LetterAtWork, lostSave: LostCopy, folder: string): Promise<void> {
  const copy = await findCopy(work, folder, lostSave);
  // If another device has changed it since, the next look at it finds that out.
  const draft = copy && { ...copy, marks: lostSave.marks };
  if (work.get().lostSave === lostSave) work.hear({ type: 'lostSaveFound', draft });
}

/**
 * Checks whether the draft still belongs to the letter, or another device has changed, deleted or sent it. `wanted` is
 * the content that is to be saved: if the draft has it already, an earlier save has written it. Returns the draft's
 * text.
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
  // A save may have added marks while the request was running.
  const now = work.get().draft;
  const marks = [...draft.marks, ...(now?.id === id ? now.marks : [])];
  if (marks.length === 0) work.hear({ type: 'draftSays', mark });
  else if (mark !== wanted && !marks.some((known) => isSameMark(known, mark))) {
    work.hear({ type: 'draftLost', id, isChanged: true });
    return { html: '', isGone: false };
  }
  return { html: getHtml(message), isGone: false };
}

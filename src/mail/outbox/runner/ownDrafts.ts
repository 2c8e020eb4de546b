import type { SavedDraftRef } from '@/mail/records';
import { hasGrownFrom, isRowOf } from '../copies/announcedCopies';
import { findCopy, findCopyIn, hasSameSubject, type LostCopy } from '../copies/findCopy';
import { readSince } from '../copies/readSince';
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
  const { marks } = lostSave;
  const known = searches.get(marks);
  if (known) return known;
  const search = lookForSave(work, lostSave, folders.drafts).finally(() => searches.delete(marks));
  searches.set(marks, search);
  return search;
}

/** By the marks of the lost saves: they stay the same while more becomes known. */
const searches = new WeakMap<LostCopy['marks'], Promise<void>>();

/**
 * Finds the draft that a request without an answer has made. Another device may have changed its text since: then the
 * announcement of the draft tells that it is the letter's. If the application was killed before that, a draft counts that
 * begins with the letter's text. Should it be another letter's, both stay, because this device doesn't know its content.
 */
export async function findDraft(
  work: LetterAtWork,
  folder: string,
  letter: LostCopy,
): Promise<SavedDraftRef | null> {
  const { named } = work;
  const rows = await readSince(work.requests, folder, letter);
  const copy = await findCopyIn(work, rows, letter);
  if (copy) return copy;
  const draft = letter.announced ?? findAnnounced(work, folder, letter);
  if (draft && !named.has(draft)) {
    named.add(draft);
    return draft;
  }
  const grown = rows.find(
    (row) => !named.has(row) && hasSameSubject(row, letter) && hasGrownFrom(row, letter),
  );
  return grown ? { id: String(grown.id), mailbox: grown.mailbox } : null;
}

function findAnnounced({ announced, named }: LetterAtWork, folder: string, letter: LostCopy) {
  const row = announced.list(folder, letter).find((one) => isRowOf(one, letter) && !named.has(one));
  return row ? { id: String(row.id), mailbox: row.mailbox } : null;
}

/** The application may be killed before it can search, so the device must know the draft. */
export function noteAnnouncedDraft(work: LetterAtWork): void {
  const { lostSave, folders } = work.get();
  if (!lostSave || lostSave.announced || !folders.drafts) return;
  const draft = findAnnounced(work, folders.drafts, lostSave);
  if (draft) work.hear({ type: 'draftAnnounced', draft });
}

async function lookForSave(work: LetterAtWork, lostSave: LostCopy, folder: string): Promise<void> {
  const copy = await findDraft(work, folder, lostSave);
  // If another device has changed it since, the next look at it finds that out.
  const draft = copy && { ...copy, marks: lostSave.marks };
  if (work.get().lostSave?.marks === lostSave.marks) work.hear({ type: 'lostSaveFound', draft });
  // The network may have repeated the request.
  const twin = draft && (await findCopy(work, folder, lostSave).catch(() => null));
  if (twin) work.hear({ type: 'lostSaveFound', draft: { ...twin, marks: lostSave.marks } });
}

/**
 * Checks whether the draft still belongs to the letter, or another device has changed, deleted or sent it. `wanted` is
 * the content that is to be saved: if the draft has it already, an earlier save has written it. Returns the draft's
 * text.
 */
export async function checkDraft(work: LetterAtWork, wanted?: string): Promise<string> {
  const { draft } = work.get();
  if (!draft) return '';
  const { id } = draft;
  const message = await work.requests.readMessage(draft);
  if (!message) {
    work.hear({ type: 'draftLost', id, isChanged: false });
    return '';
  }
  work.named.noteDate(message.idate);
  const mark = getMarkOfMessage(message);
  // A save may have added marks while the request was running.
  const now = work.get().draft;
  const marks = [...draft.marks, ...(now?.id === id ? now.marks : [])];
  if (marks.length === 0) work.hear({ type: 'draftSays', mark });
  else if (mark !== wanted && !marks.some((known) => isSameMark(known, mark))) {
    work.hear({ type: 'draftLost', id, isChanged: true });
    return '';
  }
  return getHtml(message);
}

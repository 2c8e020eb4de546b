import type { SavedDraftRef } from '@/mail/records';
import { isLostLetter, type LostCopy } from '../copies/findCopy';
import { insist, LONG_PATIENCE_MS } from './insist';
import type { LetterAtWork } from './work';

/**
 * In a browser, the network itself repeats a request whose answer broke off. Then the service has the letter twice, and
 * has answered for one of them. It announces both.
 */

/** Sends no request unless the service has announced another message with this subject. */
export async function findTwin(
  work: LetterAtWork,
  folder: string | undefined,
  letter: LostCopy,
): Promise<SavedDraftRef | null> {
  for (const { id, mailbox } of folder ? work.announced.list(folder, letter) : []) {
    const place = { id: String(id), mailbox };
    if (work.named.has(place)) continue;
    const isTwin = await insist(work, LONG_PATIENCE_MS, () => isLostLetter(work, place, letter), false);
    if (isTwin) return place;
  }
  return null;
}

/** The service has announced a message while the letter can still be taken back. */
export async function lookForTwin(work: LetterAtWork): Promise<void> {
  const { place, folders } = work.get();
  if (place.at !== 'sending' || place.fate.is !== 'accepted') return;
  const twin = await findTwin(work, folders.sent, place.trace);
  if (twin) work.hear({ type: 'twinFound', twin });
}

/** The draft that a repeated first save has left beside the one that the letter has. It is deleted as an older one. */
export async function adoptTwin(work: LetterAtWork, firstSave: LostCopy): Promise<void> {
  const twin = await findTwin(work, work.get().folders.drafts, firstSave);
  if (!twin || work.named.has(twin)) return;
  work.named.add(twin);
  work.hear({ type: 'lostSaveFound', draft: { ...twin, marks: firstSave.marks } });
}

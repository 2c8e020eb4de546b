/*
 * Moves letters from the store of earlier versions into the current records. Each entry of the
 * account is decrypted, checked and collected, then the collected ones are converted and written
 * in order of age. An old entry goes only after its new record is written, so an interrupted run
 * can be repeated.
 */
import * as v from 'valibot';
import { decryptAES256CBC } from '@/accounts/keys';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import { attempt } from '@/platform/deviceCache';
import { openKeyValueStore } from '@/platform/keyValueStore';
import type { LostCopy } from '../copies/findCopy';
import { beginLetter, type Letter } from '../letter';
import type { ComposerForm } from '../types';
import { FORM, getLetterKey, type LetterRecords } from './letterRecords';

/** The record with which earlier versions kept a letter that wasn't stored yet. */
interface FormerCopy {
  savedAt: number;
  form: ComposerForm;
  reference?: DraftReference;
  draft: SavedDraftRef | null;
  marks: readonly string[];
  unanswered: LostCopy | null;
  sent?: LostCopy;
}

const FORMER_COPY = v.looseObject({
  savedAt: v.number(),
  form: FORM,
  draft: v.nullable(v.looseObject({ id: v.string(), mailbox: v.string() })),
  marks: v.array(v.string()),
});

/** Earlier versions took these times from the phone's clock, which may be wrong by minutes. */
const CLOCK_TOLERANCE_MS = 600_000;
/**
 * Without a fingerprint, a stored file whose id differs is matched by its name. The earlier limit
 * lets in more messages: a `since` of 12:00 becomes 11:50.
 */
const toTrace = ({ files, ...lost }: LostCopy): LostCopy => ({
  ...lost,
  files: files.map(({ id, filename }) => ({ id, filename })),
  since: lost.since - CLOCK_TOLERANCE_MS,
});

/**
 * An unanswered send makes the letter `sending` again, with a trace to look for its copy.
 * Otherwise it is `closed`, and an unanswered save is kept as `lostSave`. The marks move into the
 * draft, so they are dropped if there is none.
 */
function toLetter(account: string, id: string, copy: FormerCopy): Letter {
  const { form, reference, draft, marks, unanswered, sent } = copy;
  const letter = beginLetter({ id, account, folders: {}, form, ...(reference && { reference }) });
  return {
    ...letter,
    draft: draft && { ...draft, marks },
    lostSave: unanswered && toTrace(unanswered),
    place: sent
      ? { at: 'sending', trace: toTrace(sent), fate: { is: 'under way' }, undo: 'over' }
      : { at: 'closed' },
  };
}

const openFormerStore = () => openKeyValueStore('unsaved-letters');

export const hasFormerCopies = (): boolean => attempt(() => openFormerStore().getAllKeys().length > 0, true);

/** Turns the letters that an earlier version has left on the device into records of this version. */
export async function takeOverFormerCopies(account: string, records: LetterRecords): Promise<void> {
  const store = openFormerStore();
  // The colon keeps an account `al` from matching the entries of `alice`.
  const prefix = `${account}:`;
  const copies: { key: string; copy: FormerCopy }[] = [];
  for (const key of attempt(() => store.getAllKeys(), [])) {
    if (!key.startsWith(prefix)) continue;
    try {
      const copy = JSON.parse(decryptAES256CBC(store.getString(key) ?? '', getLetterKey(account)));
      // An entry that fails the check is passed over and stays in the old store.
      if (v.is(FORMER_COPY, copy)) copies.push({ key, copy: copy as unknown as FormerCopy });
    } catch (error) {
      console.warn('[Outbox] A letter of an earlier version can’t be read:', error);
    }
  }
  // `write` stamps each record with the present time, and lists are sorted by that stamp. Writing
  // one after the other, the oldest first, carries the old order over.
  for (const { key, copy } of copies.sort((a, b) => a.copy.savedAt - b.copy.savedAt)) {
    await records.write(toLetter(account, key.slice(prefix.length), copy));
    // If the write rejects, this isn't reached: the entry and those after it stay for the next
    // run.
    store.remove(key);
  }
}

import * as v from 'valibot';
import { getAuthEpoch } from '@/accounts/accountGuard';
import { findAccount } from '@/accounts/accountList';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import { type CacheEntry, createDeviceCache } from '@/platform/deviceCache';
import type { StoreState } from '@/store/state';
import { generateUUID } from '../generateUUID';
import { getStoredQuote } from '../letterHtml';
import type { UnansweredLetter } from '../requests/storedCopies';
import type { ComposerForm } from '../types';

const RECORD_PREFIX = 'unsaved-letter-v1:';

/** What was written and isn't at the service yet. Whoever writes on keeps it in front. */
const copies = createDeviceCache<CacheEntry>({
  name: 'unsaved-letters',
  indexKey: 'unsaved-letters-index-v1',
  recordPrefix: RECORD_PREFIX,
  bounds: { entries: 20, bytes: 3 * 1024 * 1024, ageMs: 60 * 24 * 60 * 60 * 1000 },
});

/** A letter as far as it has to be known to go on with it after the application was killed. */
export interface UnsavedLetter {
  form: ComposerForm;
  reference?: DraftReference;
  /** Its stored draft, which is older. */
  draft: SavedDraftRef | null;
  /** The first save, when nobody knows which draft it has made. */
  unanswered: UnansweredLetter | null;
  /** When it was sent; whether it arrived isn't known. */
  sentAt?: number;
}

const person = v.looseObject({ address: v.string(), name: v.string() });
const people = v.array(person);
const RECORD = v.looseObject({
  form: v.looseObject({
    selectedFrom: person,
    to: people,
    cc: people,
    bcc: people,
    subject: v.string(),
    html: v.string(),
    blockquoteHtml: v.nullable(v.string()),
    attachments: v.array(v.looseObject({ id: v.string(), filename: v.string(), size: v.number() })),
    encryption: v.looseObject({ encryptionType: v.string() }),
  }),
  draft: v.nullable(v.looseObject({ id: v.string(), mailbox: v.string() })),
});

/** No password, nothing of a sealed letter, and no bytes of a file: those are read again from where they came. */
function withoutSecrets({ attachments, encryption, ...form }: ComposerForm): ComposerForm {
  const { passwordSettings } = encryption;
  return {
    ...form,
    blockquoteHtml: getStoredQuote(form),
    attachments: attachments.map(({ content: _, ...file }) => file),
    encryption: {
      ...encryption,
      v2vPassword: null,
      passwordSettings: passwordSettings && { ...passwordSettings, password: '' },
    },
  };
}

/** Those that this process looks after by itself. */
const lookedAfter = new Set<string>();

export interface LetterCopy {
  keep: (letter: UnsavedLetter) => void;
  remove: () => void;
}

/** The place of one letter on the device, in the name of the account on screen. */
export function createLetterCopy(
  getState: () => Pick<StoreState, 'user'>,
  userId = getAuthEpoch(getState) ?? '',
  key = `${RECORD_PREFIX}${userId}:${generateUUID()}`,
): LetterCopy {
  lookedAfter.add(key);
  const entry = { key, userId, savedAt: 0, touchedAt: 0 };
  return {
    keep(letter) {
      // Nothing of an account that has left stays on the device.
      if (!userId || !findAccount(getState().user.accounts, userId)) return;
      const record = JSON.stringify({ ...letter, form: withoutSecrets(letter.form) });
      copies.put({ ...entry, size: record.length * 2 }, record);
    },
    remove: () => copies.remove(entry),
  };
}

export interface LeftLetter extends UnsavedLetter {
  /** When it was written. */
  savedAt: number;
  /** From now on this process looks after it. */
  takeOver: () => LetterCopy;
}

/** What the account left unsaved when the application ended, the oldest first. */
export function findLeftLetters(getState: () => Pick<StoreState, 'user'>): LeftLetter[] {
  const userId = getAuthEpoch(getState);
  if (!userId) return [];
  const letters = copies.readAll(userId, (record, { key, savedAt }) => {
    if (!v.is(RECORD, record)) return null;
    const letter = record as unknown as UnsavedLetter;
    return { ...letter, key, savedAt, takeOver: () => createLetterCopy(getState, userId, key) };
  });
  return letters.filter(({ key }) => !lookedAfter.has(key)).reverse();
}

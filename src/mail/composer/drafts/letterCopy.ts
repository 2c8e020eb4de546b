import * as v from 'valibot';
import { getAuthEpoch } from '@/accounts/accountGuard';
import { decryptAES256CBC, encryptAES256CBC } from '@/accounts/keys';
import { generateUUID } from '@/mail/outbox/generateUUID';
import { getStoredQuote } from '@/mail/outbox/html/letterHtml';
import type { UnansweredLetter } from '@/mail/outbox/requests/storedCopies';
import type { ComposerAttachment, ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import { attempt, storeSurely } from '@/platform/deviceCache';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { randomBytes } from '@/platform/random';
import { getSecureItem, getSecureKeys, removeSecureItem, setSecureItem } from '@/platform/secureStore';
import type { StoreState } from '@/store/state';

/**
 * What was written and isn't at the service yet. It is somebody's work: nothing but its arrival, or the user's own word,
 * takes it away. It outlives the end of its account's session, when nobody can read it until the account is back.
 */
const openStore = () => openKeyValueStore('unsaved-letters');
/** What can't be removed now is found again at the next start, and turns out to be stored. */
const removeRecord = (key: string) => attempt(() => openStore().remove(key), undefined);
const getPrefix = (userId: string) => `${userId}:`;

const getKeyName = (userId: string) => `unsaved-letters:${userId}`;

/** The account's key stays in the device's key store when its session has ended. */
function getKey(userId: string): string {
  const name = getKeyName(userId);
  // A key store that failed at the start is read anew when it is asked for its keys.
  const known = getSecureItem(name) ?? (getSecureKeys().includes(name) ? getSecureItem(name) : undefined);
  if (known) return known;
  const key = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join('');
  setSecureItem(name, key);
  return key;
}

/** A letter as far as it has to be known to go on with it after the application was killed. */
export interface UnsavedLetter {
  form: ComposerForm;
  reference?: DraftReference;
  /** Its stored draft, which is older. */
  draft: SavedDraftRef | null;
  /** What that may say, as far as this device knows. */
  marks: readonly string[];
  /** The first save, when nobody knows which draft it has made. */
  unanswered: UnansweredLetter | null;
  /** It was sent; whether it arrived isn't known. */
  sent?: UnansweredLetter;
}

const person = v.looseObject({ address: v.string(), name: v.string() });
const people = v.array(person);
const RECORD = v.looseObject({
  savedAt: v.number(),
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
  marks: v.array(v.string()),
});

/** No bytes of a file: those are read again from where they came. */
const withoutContents = (files: readonly ComposerAttachment[]) =>
  files.map(({ content: _, ...file }) => file);

/** No password either, and nothing of a sealed letter. */
function withoutSecrets({ attachments, encryption, ...form }: ComposerForm): ComposerForm {
  const { passwordSettings } = encryption;
  return {
    ...form,
    blockquoteHtml: getStoredQuote(form),
    attachments: withoutContents(attachments),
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
  /** Nobody can do more for the letter now: it waits for its account. */
  release: () => void;
}

/** The place of one letter on the device, in the name of the account on screen. */
export function createLetterCopy(
  getState: () => Pick<StoreState, 'user'>,
  userId = getAuthEpoch(getState) ?? '',
  key = getPrefix(userId) + generateUUID(),
): LetterCopy {
  lookedAfter.add(key);
  return {
    keep(letter) {
      // A letter that the user gave up goes with its account.
      if (!userId || !lookedAfter.has(key)) return;
      const { form, unanswered, sent } = letter;
      const strip = (lost: UnansweredLetter) => ({ ...lost, files: withoutContents(lost.files) });
      const record = JSON.stringify({
        ...letter,
        form: withoutSecrets(form),
        unanswered: unanswered && strip(unanswered),
        sent: sent && strip(sent),
        savedAt: Date.now(),
      });
      try {
        const sealed = encryptAES256CBC(record, getKey(userId));
        storeSurely(() => openStore().set(key, sealed));
      } catch (error) {
        console.error('[Draft] An unsaved letter could not be kept on the device:', error);
      }
    },
    remove: () => removeRecord(key),
    release: () => {
      lookedAfter.delete(key);
    },
  };
}

export interface LeftLetter extends UnsavedLetter {
  /** When it was written. */
  savedAt: number;
  /** From now on this process looks after it. */
  takeOver: () => LetterCopy;
}

/** Null for what can't be read now: the key store may answer later. */
function readLetter(userId: string, key: string): (UnsavedLetter & { savedAt: number }) | null {
  try {
    const record = JSON.parse(decryptAES256CBC(openStore().getString(key) ?? '', getKey(userId)));
    return v.is(RECORD, record) ? (record as unknown as UnsavedLetter & { savedAt: number }) : null;
  } catch (error) {
    console.warn('[Draft] An unsaved letter can’t be read:', error);
    return null;
  }
}

const listKeys = (userId: string) =>
  attempt(() => openStore().getAllKeys(), []).filter((key) => key.startsWith(getPrefix(userId)));

/** What the account left unsaved when the application or the session ended, the oldest first. */
export function findLeftLetters(getState: () => Pick<StoreState, 'user'>): LeftLetter[] {
  const userId = getAuthEpoch(getState);
  if (!userId) return [];
  return listKeys(userId)
    .filter((key) => !lookedAfter.has(key))
    .flatMap((key) => {
      const letter = readLetter(userId, key);
      return letter ? [{ ...letter, takeOver: () => createLetterCopy(getState, userId, key) }] : [];
    })
    .sort((a, b) => a.savedAt - b.savedAt);
}

/** How many letters of the account lie on this device alone. */
export const countUnsavedLetters = (userId: string): number => listKeys(userId).length;

/** The user leaves, and has been asked if there was anything to lose. */
export function dropUnsavedLetters(userId: string): void {
  for (const key of listKeys(userId)) {
    lookedAfter.delete(key);
    removeRecord(key);
  }
  removeSecureItem(getKeyName(userId));
}

import * as v from 'valibot';
import { getDeviceKey } from '@/accounts/deviceKey';
import { decryptAES256CBC, encryptAES256CBC } from '@/accounts/keys';
import type { RecordStore } from '@/platform/recordStore';
import { removeSecureItem } from '@/platform/secureStore';
import { getStoredQuote } from '../html/letterHtml';
import { isSafe, type Letter, UNSAVED } from '../letter';
import type { ComposerAttachment, ComposerForm } from '../types';

/** The name of the letter's record. */
const toKey = ({ account, id }: Pick<Letter, 'account' | 'id'>) => `${account}:${id}`;

const getKeyName = (account: string) => `unsaved-letters:${account}`;

/**
 * The key that encrypts the account's letters. It stays in the device's key store after the session has ended. Throws
 * if the key store doesn't answer.
 */
export const getLetterKey = (account: string): string => getDeviceKey(getKeyName(account));

/** Without the bytes of the files, which are read again from where they came. */
const withoutContents = (files: readonly ComposerAttachment[]) =>
  files.map(({ content: _, ...file }) => file);

/** Without passwords, and without a quote from encrypted mail. */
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

interface LetterRecord extends Omit<Letter, 'saving'> {
  savedAt: number;
  /** The service has all of it. */
  isSafe: boolean;
  refusals: number;
  failures: number;
}

function toRecord({ saving, ...letter }: Letter): LetterRecord {
  return {
    ...letter,
    form: withoutSecrets(letter.form),
    savedAt: Date.now(),
    isSafe: isSafe({ ...letter, saving }),
    refusals: saving.refusals,
    failures: saving.failures,
  };
}

const person = v.looseObject({ address: v.string(), name: v.string() });
const people = v.array(person);
const draft = v.looseObject({ id: v.string(), mailbox: v.string(), marks: v.array(v.string()) });
const file = v.looseObject({ id: v.string(), filename: v.string(), size: v.number() });
const FORM = v.looseObject({
  selectedFrom: person,
  to: people,
  cc: people,
  bcc: people,
  subject: v.string(),
  html: v.string(),
  blockquoteHtml: v.nullable(v.string()),
  attachments: v.array(file),
  encryption: v.looseObject({ encryptionType: v.string() }),
});
const RECORD = v.looseObject({
  id: v.string(),
  account: v.string(),
  folders: v.looseObject({}),
  savedAt: v.number(),
  isSafe: v.boolean(),
  refusals: v.number(),
  failures: v.number(),
  form: FORM,
  draft: v.nullable(draft),
  olderDrafts: v.array(draft),
  place: v.looseObject({ at: v.string() }),
});

function toLetter(record: LetterRecord): Letter {
  const { savedAt: _, isSafe: wasSafe, refusals, failures, ...letter } = record;
  return { ...letter, saving: { ...UNSAVED, refusals, failures, stored: wasSafe ? letter.form : null } };
}

/** Null if the record can't be read now. The key store may answer later. */
function open(account: string, sealed: string): LetterRecord | null {
  try {
    const record = JSON.parse(decryptAES256CBC(sealed, getLetterKey(account)));
    return v.is(RECORD, record) ? (record as unknown as LetterRecord) : null;
  } catch (error) {
    console.warn('[Outbox] A letter on the device can’t be read:', error);
    return null;
  }
}

interface ListedLetters {
  letters: Letter[];
  isComplete: boolean;
}

/**
 * The encrypted letters of all accounts on this device. A letter is removed only when the service has it, or when the
 * user gives it up. It outlives the end of a session, and is read again after the next sign-in.
 */
export function createLetterRecords(store: RecordStore) {
  const readSealed = async (account: string): Promise<[key: string, sealed: string][]> =>
    [...(await store.readAll())].filter(([key]) => key.startsWith(toKey({ account, id: '' })));

  return {
    write: async (letter: Letter): Promise<void> =>
      store.write(
        toKey(letter),
        encryptAES256CBC(JSON.stringify(toRecord(letter)), getLetterKey(letter.account)),
      ),

    remove: (letter: Pick<Letter, 'account' | 'id'>): Promise<void> => store.remove(toKey(letter)),

    read: async (letter: Pick<Letter, 'account' | 'id'>): Promise<Letter | null> => {
      const sealed = await store.read(toKey(letter));
      const record = sealed === undefined ? null : open(letter.account, sealed);
      return record && toLetter(record);
    },

    /** The account's letters that aren't known yet, the oldest first. `isComplete`: all of them could be read. */
    list: async (account: string, isKnown: (id: string) => boolean): Promise<ListedLetters> => {
      const unknown = (await readSealed(account)).filter(([key]) => !isKnown(key.slice(account.length + 1)));
      const records = unknown.flatMap(([, sealed]) => open(account, sealed) ?? []);
      const letters = records.sort((a, b) => a.savedAt - b.savedAt).map(toLetter);
      return { letters, isComplete: letters.length === unknown.length };
    },

    /** How many letters of the account are only on this device. A letter that can't be read counts, too. */
    count: async (account: string): Promise<number> =>
      (await readSealed(account)).filter(([, sealed]) => !open(account, sealed)?.isSafe).length,

    /**
     * The places of all files that are attached to the account's letters, or to all letters. Null if a letter can't be
     * read.
     */
    listFiles: async (account?: string): Promise<string[] | null> => {
      const sealed = account ? await readSealed(account) : [...(await store.readAll())];
      const letters = sealed.map(([key, text]) => open(key.slice(0, key.lastIndexOf(':')), text));
      if (letters.includes(null)) return null;
      return letters.flatMap((letter) => letter?.form.attachments.map(({ uri }) => uri) ?? []);
    },

    /** Deletes all letters of the account, and their key. */
    drop: async (account: string): Promise<void> => {
      for (const [key] of await readSealed(account)) await store.remove(key);
      removeSecureItem(getKeyName(account));
    },
  };
}

export type LetterRecords = ReturnType<typeof createLetterRecords>;

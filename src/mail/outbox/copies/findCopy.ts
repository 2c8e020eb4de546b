import type { FullMessage, MessageRow, SavedDraftRef } from '@/mail/records';
import type { AttachmentContents } from '../files/attachmentContent';
import { getFingerprint } from '../files/fingerprint';
import { getMarkOfMessage, hasSameText, isSameMark } from '../requests/letterMark';
import type { LetterRequests } from '../requests/letterRequests';
import type { ComposerAttachment } from '../types';
import type { NamedCopies } from './namedCopies';
import { isNewEnough, readSince } from './readSince';

interface LostFile {
  id: string;
  filename: string;
  /** Missing in letters of earlier versions: then the name and size decide. */
  fingerprint?: string;
}

/** The files that go with a letter: those that could be read. */
export const traceFiles = (
  attachments: readonly ComposerAttachment[],
  contents: AttachmentContents,
): LostFile[] =>
  attachments.flatMap(({ id, filename }) => {
    const content = contents.get(id);
    return content ? [{ id, filename, fingerprint: content.fingerprint }] : [];
  });

/** What identifies a letter at the service if the answer to its request was lost. */
export interface LostCopy {
  subject: string;
  /** The date of the newest message before the request. The copy can't be older. */
  since: number;
  /** Hashes of the contents that the copy may have (`letterMark.ts`). */
  marks: readonly string[];
  /** The beginning of the cipher text, if the letter is encrypted. It is different for each letter. */
  seal?: string;
  files: readonly LostFile[];
  /** How the text of its draft may begin, without white space. Missing in letters of earlier versions. */
  intros?: readonly string[];
  /** The draft that the service has announced for it before the answer. */
  announced?: SavedDraftRef;
}

/** The length of the random beginning and the first block, which together tell a cipher text from any other. */
const SEAL_LENGTH = 64;
export const getSeal = (cipherText: string): string => cipherText.slice(0, SEAL_LENGTH);

/**
 * Whether the message is the lost letter by its date and its mark. A draft may have got pictures, links or an encryption
 * on another device since: it still is the letter's.
 */
export function saysWhatWasLost(message: FullMessage, letter: LostCopy): boolean {
  const mark = getMarkOfMessage(message);
  const isSame = message.isDraft ? hasSameText : isSameMark;
  return isNewEnough(message, letter) && letter.marks.some((known) => isSame(known, mark));
}

export interface CopySearch {
  requests: Pick<
    LetterRequests,
    'readFolder' | 'readThread' | 'readMessage' | 'readSealedContent' | 'readAttachment'
  >;
  named: Pick<NamedCopies, 'has' | 'add'>;
}

/**
 * The service makes the id of a file from its bytes. A file that was never stored has no such id, so its bytes are
 * compared.
 */
async function hasSameFiles(
  { requests }: CopySearch,
  { id, mailbox, attachments = [] }: FullMessage,
  files: readonly LostFile[],
): Promise<boolean> {
  const unmatched = [...files];
  for (const stored of attachments) {
    let match = unmatched.findIndex((file) => file.id === stored.id);
    if (match < 0) {
      const source = { mailboxId: mailbox, messageId: String(id) };
      const theirs = await getFingerprint(await requests.readAttachment(source, stored));
      match = unmatched.findIndex(
        ({ filename, fingerprint = theirs }) => filename === stored.filename && fingerprint === theirs,
      );
    }
    if (match < 0) return false;
    unmatched.splice(match, 1);
  }
  return unmatched.length === 0;
}

export const hasSameSubject = ({ subject }: Pick<FullMessage, 'subject'>, letter: LostCopy) =>
  subject.trim() === letter.subject.trim();

/** Reads the message, and compares it with the lost letter. */
export async function isLostLetter(
  search: CopySearch,
  place: SavedDraftRef,
  letter: LostCopy,
): Promise<boolean> {
  const message = await search.requests.readMessage(place);
  return !!message && hasSameSubject(message, letter) && isCopyOf(search, message, letter);
}

async function isCopyOf(search: CopySearch, message: FullMessage, letter: LostCopy): Promise<boolean> {
  if (message.encryptionType && !message.isDraft) {
    const key = message.encryptedContent?.key;
    const cipherText = key ? await search.requests.readSealedContent(key) : message.text;
    return letter.seal !== undefined && getSeal(cipherText ?? '') === letter.seal;
  }
  return saysWhatWasLost(message, letter) && hasSameFiles(search, message, letter.files);
}

interface Candidate {
  mailbox: string;
  id: number | string;
  /** Missing if the list doesn't tell it. */
  subject?: string;
}

/** The messages behind a row of a list, which may stand for a whole thread or several drafts. */
async function listMessages(
  { requests }: CopySearch,
  { id, mailbox, subject, draftIds, thread, threadSize = 1 }: MessageRow,
): Promise<Candidate[]> {
  const own = { mailbox, id, subject };
  if (draftIds?.length) {
    return draftIds.map((draftId) => (draftId === id ? own : { mailbox, id: draftId }));
  }
  if (!thread || threadSize === 1) return [own];
  const { results } = await requests.readThread(thread);
  return results.filter((row) => row.mailbox === mailbox);
}

/** Searches the folder for the lost letter. Rejects if the folder can't be read. */
export const findCopy = async (
  search: CopySearch,
  mailbox: string,
  letter: LostCopy,
): Promise<SavedDraftRef | null> =>
  findCopyIn(search, await readSince(search.requests, mailbox, letter), letter);

/** Searches these rows of a folder for the lost letter. */
export async function findCopyIn(
  search: CopySearch,
  rows: readonly MessageRow[],
  letter: LostCopy,
): Promise<SavedDraftRef | null> {
  const { named } = search;
  for (const row of rows) {
    for (const { id, mailbox, subject = letter.subject } of await listMessages(search, row)) {
      const copy = { id: String(id), mailbox };
      if (named.has(copy) || !hasSameSubject({ subject }, letter)) continue;
      if (!(await isLostLetter(search, copy, letter))) continue;
      named.add(copy);
      return copy;
    }
  }
  return null;
}

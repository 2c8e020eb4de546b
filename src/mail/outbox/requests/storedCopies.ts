import type { FullMessage, MessageRow, SavedDraftRef } from '@/mail/records';
import { type AttachmentContents, buildAttachmentPayload } from '../files/attachmentContent';
import type { ComposerAttachment } from '../types';
import { getHtml, getMarkOfMessage, toAddresses } from './letterMark';
import type { LetterRequests } from './letterRequests';

/** By how much the clocks of device and service may differ. */
const CLOCK_TOLERANCE_MS = 120_000;

/** A letter whose request was sent, and whose answer never came. */
export interface UnansweredLetter {
  subject: string;
  /** When the request began. */
  since: number;
  /** What the service's copy may say, as `letterMark.ts` writes it. */
  marks: readonly string[];
  /** How the cipher text of sealed mail begins: no two letters share that. */
  seal?: string;
  files: readonly ComposerAttachment[];
}

/** How much of a cipher text tells it from any other: its random beginning and the first block. */
const SEAL_LENGTH = 64;
export const getSeal = (cipherText: string): string => cipherText.slice(0, SEAL_LENGTH);

type Place = { mailbox: string; id: number | string };

const toKey = ({ mailbox, id }: Place) => `${mailbox}:${id}`;

type Known = Pick<LetterRequests, 'known'>;

/**
 * The service has said whose copy this is: it isn't that of a letter whose answer was lost. With the marks of all that it
 * may say now; without any, it is taken as it is when it is first looked at.
 */
export function noteStored({ known }: Known, copy: Place, marks: readonly string[] = []): void {
  known.set(toKey(copy), marks);
}

export const getKnownMarks = ({ known }: Known, copy: Place): readonly string[] =>
  known.get(toKey(copy)) ?? [];

/** It may say this as well: what was read of it, or what was written and got no answer yet. */
export const noteMark = (requests: Known, copy: Place, mark: string): void =>
  noteStored(requests, copy, [...getKnownMarks(requests, copy), mark]);

/**
 * Whether a copy still says what this device has written there or read last; then with what it says. One that says what it
 * is to say has it from a save whose end nobody saw.
 */
export async function checkCopy(
  requests: Pick<LetterRequests, 'readMessage' | 'known'>,
  copy: SavedDraftRef,
  wanted?: string,
): Promise<{ state: 'same'; html: string } | { state: 'changed' | 'gone' }> {
  // A save may arrive between the question and its answer.
  const before = getKnownMarks(requests, copy);
  const message = await requests.readMessage(copy);
  if (!message) return { state: 'gone' };
  const marks = [...before, ...getKnownMarks(requests, copy)];
  const mark = getMarkOfMessage(message);
  if (marks.length === 0) noteStored(requests, copy, [mark]);
  else if (mark !== wanted && !marks.includes(mark)) return { state: 'changed' };
  return { state: 'same', html: getHtml(message) };
}

/** The letter may be there already, and nothing tells for certain. */
export class UncertainCopyError extends Error {
  override name = 'UncertainCopyError';
}

/** As far as the text tells. */
export const saysTheSame = (message: FullMessage, letter: UnansweredLetter): boolean =>
  Date.parse(message.idate) >= letter.since - CLOCK_TOLERANCE_MS &&
  letter.marks.includes(getMarkOfMessage(message));

export interface CopySearch {
  requests: Pick<
    LetterRequests,
    'readNewest' | 'readThread' | 'readMessage' | 'readSealedContent' | 'readAttachment' | 'known'
  >;
  /** What was read of the letter's files. */
  contents: AttachmentContents;
}

/** A file's id is made of its bytes; where ours has none yet, the bytes themselves are compared. */
async function hasSameFiles(
  { requests, contents }: CopySearch,
  { id, mailbox, attachments = [] }: FullMessage,
  files: readonly ComposerAttachment[],
): Promise<boolean> {
  const unmatched = [...files];
  for (const stored of attachments) {
    const source = { mailboxId: mailbox, messageId: String(id) };
    const known = unmatched.findIndex((file) => file.id === stored.id);
    if (known >= 0) {
      unmatched.splice(known, 1);
      continue;
    }
    const theirs = await requests.readAttachment(source, stored.id);
    let match = -1;
    for (const [index, file] of unmatched.entries()) {
      if (file.filename !== stored.filename) continue;
      const { content } = await buildAttachmentPayload(file, requests, contents).catch((cause) => {
        throw new UncertainCopyError('A file of the letter can’t be read any more', { cause });
      });
      if (content.text === theirs) match = index;
    }
    if (match < 0) return false;
    unmatched.splice(match, 1);
  }
  return unmatched.length === 0;
}

async function isCopyOf(
  search: CopySearch,
  message: FullMessage,
  letter: UnansweredLetter,
): Promise<boolean> {
  if (message.encryptionType && !message.isDraft) {
    const key = message.encryptedContent?.key;
    const cipherText = key ? await search.requests.readSealedContent(key) : message.text;
    return letter.seal !== undefined && getSeal(cipherText ?? '') === letter.seal;
  }
  return saysTheSame(message, letter) && hasSameFiles(search, message, letter.files);
}

/** A row may stand for a whole thread, and for all its drafts. */
async function listMessages(
  { requests }: CopySearch,
  { id, mailbox, draftIds, thread, threadSize = 1 }: MessageRow,
): Promise<Place[]> {
  if (draftIds?.length) return draftIds.map((draftId) => ({ mailbox, id: draftId }));
  if (!thread || threadSize === 1) return [{ mailbox, id }];
  const { results } = await requests.readThread(thread);
  return results.filter((row) => row.mailbox === mailbox);
}

/**
 * Whether the service has stored the letter all the same: then it lies among the newest of the folder, and says what the
 * letter says. Rejects when the folder can't be read, and with an `UncertainCopyError` when nobody can tell.
 */
export async function findStoredCopy(
  search: CopySearch,
  mailbox: string,
  letter: UnansweredLetter,
): Promise<SavedDraftRef | null> {
  const { requests } = search;
  const { results } = await requests.readNewest(mailbox);
  for (const row of results) {
    if (Date.parse(row.idate) < letter.since - CLOCK_TOLERANCE_MS) continue;
    for (const place of await listMessages(search, row)) {
      if (requests.known.has(toKey(place))) continue;
      const copy = { id: String(place.id), mailbox: place.mailbox };
      const message = await requests.readMessage(copy);
      if (message?.subject.trim() !== letter.subject.trim()) continue;
      if (!(await isCopyOf(search, message, letter))) continue;
      noteStored(requests, copy, [getMarkOfMessage(message)]);
      return copy;
    }
  }
  return null;
}

type Addressed = Pick<MessageRow, 'subject' | 'to' | 'cc'>;
const describe = ({ subject, to, cc }: Addressed) =>
  JSON.stringify([subject.trim(), toAddresses(to), toAddresses(cc)]);

/** Whether a letter of that subject has gone to the same people since then, and not as one that this device knows of. */
export async function hasDouble(
  { readNewest, known }: Pick<LetterRequests, 'readNewest' | 'known'>,
  sentFolder: string,
  letter: Addressed,
  since: number,
): Promise<boolean> {
  const { results } = await readNewest(sentFolder);
  return results.some(
    (row) =>
      Date.parse(row.idate) >= since - CLOCK_TOLERANCE_MS &&
      !known.has(toKey(row)) &&
      describe(row) === describe(letter),
  );
}

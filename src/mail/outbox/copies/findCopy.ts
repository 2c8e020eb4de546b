import type { FullMessage, MessageRow, SavedDraftRef } from '@/mail/records';
import { type AttachmentContents, buildAttachmentPayload } from '../files/attachmentContent';
import { getMarkOfMessage } from '../requests/letterMark';
import type { LetterRequests } from '../requests/letterRequests';
import type { ComposerAttachment } from '../types';
import type { NamedCopies } from './namedCopies';

/** How a letter is known again whose request got no answer. */
export interface LostCopy {
  subject: string;
  /** The newest date that the service had given to any message before: its copy can't be older. */
  since: number;
  /** What the copy may say, as `letterMark.ts` writes it. */
  marks: readonly string[];
  /** How the cipher text of sealed mail begins: no two letters share that. */
  seal?: string;
  files: readonly ComposerAttachment[];
}

/** How much of a cipher text tells it from any other: its random beginning and the first block. */
const SEAL_LENGTH = 64;
export const getSeal = (cipherText: string): string => cipherText.slice(0, SEAL_LENGTH);

/** The letter may be there already, and nothing tells for certain. */
export class UncertainCopyError extends Error {
  override name = 'UncertainCopyError';
}

const isNewEnough = ({ idate }: Pick<MessageRow, 'idate'>, { since }: LostCopy) =>
  !(Date.parse(idate) < since);

/** As far as the text tells. */
export const saysWhatWasLost = (message: FullMessage, letter: LostCopy): boolean =>
  isNewEnough(message, letter) && letter.marks.includes(getMarkOfMessage(message));

export interface CopySearch {
  requests: Pick<
    LetterRequests,
    'readNewest' | 'readThread' | 'readMessage' | 'readSealedContent' | 'readAttachment'
  >;
  named: Pick<NamedCopies, 'has' | 'add'>;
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

async function isCopyOf(search: CopySearch, message: FullMessage, letter: LostCopy): Promise<boolean> {
  if (message.encryptionType && !message.isDraft) {
    const key = message.encryptedContent?.key;
    const cipherText = key ? await search.requests.readSealedContent(key) : message.text;
    return letter.seal !== undefined && getSeal(cipherText ?? '') === letter.seal;
  }
  return saysWhatWasLost(message, letter) && hasSameFiles(search, message, letter.files);
}

type Place = { mailbox: string; id: number | string };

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
export async function findCopy(
  search: CopySearch,
  mailbox: string,
  letter: LostCopy,
): Promise<(SavedDraftRef & { mark: string }) | null> {
  const { requests, named } = search;
  const { results } = await requests.readNewest(mailbox);
  for (const row of results) {
    if (!isNewEnough(row, letter)) continue;
    for (const place of await listMessages(search, row)) {
      if (named.has(place)) continue;
      const copy = { id: String(place.id), mailbox: place.mailbox };
      const message = await requests.readMessage(copy);
      if (message?.subject.trim() !== letter.subject.trim()) continue;
      if (!(await isCopyOf(search, message, letter))) continue;
      named.add(copy);
      return { ...copy, mark: getMarkOfMessage(message) };
    }
  }
  return null;
}

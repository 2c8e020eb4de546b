import type { ApiError } from '@/api/types';
import { getMessageKey } from '@/mail/lists/messageList';
import type { MessageRow, SavedDraftRef } from '@/mail/records';
import { deviceFiles } from '@/platform/files';
import {
  buildAttachmentPayload,
  loadDraftAttachmentContent,
  stripBase64Header,
} from '../files/attachmentContent';
import type { Letter } from '../letter';
import type { StoredFile } from '../requests/composerApi';
import type { LetterRequests } from '../requests/letterRequests';
import type { AttachmentPayload } from '../requests/wireTypes';
import type { ComposerAttachment } from '../types';
import type { LetterAtWork } from './work';

/**
 * Where the files of a letter are. A picked file is on the device, any other in the message that it came with. But the
 * device may have deleted the file since, and the message may be moved or deleted. Then a draft of the letter has it.
 */

interface Place {
  /** Missing if the place is no message of which the letter knows. */
  message?: SavedDraftRef;
  /** Returns null if the file isn't there. */
  read: () => Promise<string | null>;
}

class MissingFile extends Error {
  constructor(
    { filename }: ComposerAttachment,
    /** The places that don't answer now. */
    readonly silent: readonly Place[],
  ) {
    super(`Failed to read attachment: ${filename}`);
  }
}

/** Whether every place has answered that it doesn't have the file. */
export const isFileLost = (error: unknown): boolean =>
  error instanceof MissingFile && error.silent.length === 0;

/** Returns the file in base64. Rejects if it is lost, or if a place that may have it doesn't answer. */
export async function readFile(work: LetterAtWork, file: ComposerAttachment): Promise<string> {
  if (file.content !== undefined) return stripBase64Header(file.content);
  const places: Place[] = [
    { read: () => readPicked(file) },
    ...listMessages(work.get(), file).map((message) => ({
      message,
      read: () => readCopy(work, message, file),
    })),
    { read: () => readMoved(work, file) },
  ];
  const silent: Place[] = [];
  for (const place of places) {
    try {
      const text = await place.read();
      if (text !== null) return text;
    } catch (error) {
      console.debug('[Outbox] A file can’t be read now:', error);
      silent.push(place);
    }
  }
  throw new MissingFile(file, silent);
}

async function readPicked({ uri }: ComposerAttachment): Promise<string | null> {
  if (!uri) return null;
  try {
    return stripBase64Header(await deviceFiles.read(uri, 'base64'));
  } catch (error) {
    if (await deviceFiles.exists(uri).catch(() => false)) throw error;
    return null;
  }
}

/** The message that the file came with, and the letter's drafts. */
function listMessages({ draft, olderDrafts }: Letter, { source }: ComposerAttachment): SavedDraftRef[] {
  const origin = source && { mailbox: source.mailboxId, id: source.messageId };
  const messages = [origin, draft, ...olderDrafts].flatMap((message) => message ?? []);
  return [...new Map(messages.map((message) => [toKey(message), message])).values()];
}

const toKey = ({ mailbox, id }: SavedDraftRef) => getMessageKey(mailbox, id);

const nullIfGone = (error: ApiError): null => {
  if (error.status === 404) return null;
  throw error;
};

const load = (requests: LetterRequests, { mailbox, id }: SavedDraftRef | MessageRow, file: StoredFile) =>
  loadDraftAttachmentContent(requests, { mailboxId: mailbox, messageId: String(id) }, file).catch(nullIfGone);

async function readCopy(
  { get, requests }: LetterAtWork,
  message: SavedDraftRef,
  file: ComposerAttachment,
): Promise<string | null> {
  const { source } = file;
  if (source?.messageId === message.id && source.mailboxId === message.mailbox) {
    return load(requests, message, file);
  }
  const isAlike = ({ filename, size }: Pick<ComposerAttachment, 'filename' | 'size'>) =>
    filename === file.filename && size === file.size;
  // Of files that look the same, each draft has them in the order of the letter.
  const place = get()
    .form.attachments.filter(isAlike)
    .findIndex(({ id }) => id === file.id);
  const stored = (await requests.readMessage(message))?.attachments?.filter(isAlike)[place];
  return stored ? load(requests, message, stored) : null;
}

/** The message that the file came with may be in another folder by now. Its conversation shows it in all folders. */
async function readMoved({ get, requests }: LetterAtWork, file: ComposerAttachment): Promise<string | null> {
  const thread = get().reference?.thread;
  if (!file.source || !thread) return null;
  const found = await requests.readThread(thread).catch(nullIfGone);
  const row = found?.results.find(({ attachments = [] }) => attachments.some(({ id }) => id === file.id));
  return row ? load(requests, row, file) : null;
}

interface ReadFiles {
  /** The files that could be read, encoded for the request. */
  attachments: AttachmentPayload[];
  missing: 'none' | 'for now' | 'for good';
}

/** Reads the letter's files for a draft. The text is saved even if some of them can't be read. */
export async function readFiles(work: LetterAtWork): Promise<ReadFiles> {
  const { attachments } = work.get().form;
  const read = (file: ComposerAttachment) => readFile(work, file);
  const results = await Promise.allSettled(
    attachments.map((file) => buildAttachmentPayload(file, read, work.contents)),
  );
  const failures = results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));
  const { draft } = work.get();
  const isSilent = ({ message }: Place) => !!draft && !!message && toKey(message) === toKey(draft);
  // The draft may have the only copy, so this save must not replace it.
  if (draft && failures.some((error) => error instanceof MissingFile && error.silent.some(isSilent))) {
    work.hear({ type: 'draftKept', id: draft.id });
  }
  return {
    attachments: results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])),
    missing: failures.length === 0 ? 'none' : failures.every(isFileLost) ? 'for good' : 'for now',
  };
}

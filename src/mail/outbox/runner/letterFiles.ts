import type { ApiError } from '@/api/types';
import { deviceFiles } from '@/platform/files';
import { buildAttachmentPayload } from '../files/attachmentContent';
import type { AttachmentPayload } from '../requests/wireTypes';
import type { ComposerAttachment, ComposerForm } from '../types';
import type { LetterAtWork } from './work';

interface ReadFiles {
  /** The files that could be read, encoded for the request. */
  attachments: AttachmentPayload[];
  missing: 'none' | 'for now' | 'for good';
  /** Some files were found in the stored draft, and the letter now names that place. */
  wasFound: boolean;
}

/** Reads the files of a letter. The text is saved even if some files can't be read. */
export async function readFiles(work: LetterAtWork, form: ComposerForm): Promise<ReadFiles> {
  const read = await Promise.all(form.attachments.map((file) => readFile(work, file)));
  const wasFound = read.some((result) => 'wasFound' in result);
  const attachments = read.flatMap((result) => ('payload' in result ? [result.payload] : []));
  const lost = read.flatMap((result) => ('payload' in result ? [] : [result]));
  // The stored draft may have the only copy of such a file. It stays, and the next save creates another draft.
  const { draft } = work.get();
  if (draft && lost.some(({ file }) => file.source?.messageId === draft.id)) {
    work.hear({ type: 'draftKept', id: draft.id });
  }
  if (lost.length === 0) return { attachments, missing: 'none', wasFound };
  return { attachments, missing: lost.every(({ isGone }) => isGone) ? 'for good' : 'for now', wasFound };
}

type ReadFile =
  { payload: AttachmentPayload; wasFound?: true } | { file: ComposerAttachment; isGone: boolean };

async function readFile(work: LetterAtWork, file: ComposerAttachment): Promise<ReadFile> {
  const { requests, contents } = work;
  try {
    return { payload: await buildAttachmentPayload(file, requests, contents) };
  } catch (error) {
    const isGone = await isGoneForGood(file, (error as Error).cause);
    if (file.source) return { file, isGone };
    // A browser forgets picked files when its page closes. The stored draft may have a copy.
    const stored = await findInDraft(work, file).catch(() => 'unknown' as const);
    if (stored === 'unknown') return { file, isGone: false };
    if (!stored) return { file, isGone };
    work.hear({ type: 'fileFound', id: file.id, file: stored });
    return { ...(await readFile(work, stored)), wasFound: true };
  }
}

/** Whether the device no longer has the picked file, or the service no longer has the message's file. */
async function isGoneForGood({ source, uri }: ComposerAttachment, cause: unknown): Promise<boolean> {
  if (source) return (cause as ApiError | undefined)?.status === 404;
  return !(await deviceFiles.exists(uri).catch(() => false));
}

async function findInDraft(
  { get, requests }: LetterAtWork,
  file: ComposerAttachment,
): Promise<ComposerAttachment | null> {
  const { draft } = get();
  const message = draft && (await requests.readMessage(draft));
  const same = message?.attachments?.find(
    ({ filename, size }) => filename === file.filename && size === file.size,
  );
  if (!draft || !same) return null;
  return { ...file, id: same.id, uri: '', source: { mailboxId: draft.mailbox, messageId: draft.id } };
}

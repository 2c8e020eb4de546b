import { type EncodedText, encodeText } from '@/api/pipeline/jsonPieces';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoredFile } from '../requests/composerApi';
import type { LetterRequests } from '../requests/letterRequests';
import type { AttachmentPayload } from '../requests/wireTypes';
import type { ComposerAttachment } from '../types';
import { getFingerprint } from './fingerprint';

type Requests = Pick<LetterRequests, 'readAttachment'>;

/** Running and finished downloads. The composer, the draft and the sent letter share them. */
const downloads = new Map<string, Promise<string>>();

/** The base64 text of a file that came with a message. After a failure the next call tries again. */
export function loadDraftAttachmentContent(
  requests: Requests,
  source: AttachmentSource,
  file: StoredFile,
): Promise<string> {
  const key = `${source.mailboxId}:${source.messageId}:${file.id}`;
  const known = downloads.get(key);
  if (known) return known;
  const download = requests.readAttachment(source, file);
  downloads.set(key, download);
  download.catch(() => {
    if (downloads.get(key) === download) downloads.delete(key);
  });
  return download;
}

/** Forgets all downloads. Callers that wait for one still get it. */
export const releaseDraftAttachmentContent = (): void => downloads.clear();

/** The text after the head of a data URL. */
export const stripBase64Header = (text: string): string =>
  text.startsWith('data:') ? text.slice(text.indexOf(',') + 1) : text;

interface AttachmentContent {
  /** The encoded file, which several requests can use. */
  encoded: EncodedText;
  fingerprint: string;
}

/** The files that have been read, by the id of the attachment, so that each is read only once. */
export type AttachmentContents = Map<string, AttachmentContent>;

/** Returns a file of the letter in base64. */
export type ReadFile = (file: ComposerAttachment) => Promise<string>;

export async function buildAttachmentPayload(
  attachment: ComposerAttachment,
  read: ReadFile,
  contents: AttachmentContents,
): Promise<AttachmentPayload> {
  const { id, filename, type, contentDisposition = 'attachment', size, cid } = attachment;
  let known = contents.get(id);
  if (!known) {
    const text = await read(attachment);
    known = { encoded: await encodeText(text), fingerprint: await getFingerprint(text) };
    contents.set(id, known);
  }
  const { encoded: content } = known;
  return { filename, contentType: type, content, contentDisposition, size, ...(cid && { cid }) };
}

export const buildAttachmentsPayload = (
  attachments: readonly ComposerAttachment[],
  read: ReadFile,
  contents: AttachmentContents,
): Promise<AttachmentPayload[]> =>
  Promise.all(attachments.map((attachment) => buildAttachmentPayload(attachment, read, contents)));

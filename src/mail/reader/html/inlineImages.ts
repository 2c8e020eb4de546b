import { saysNothing } from '@/attachments/fileTypes';
import { getAttribute } from '@/html/characterReferences';
import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { TextChanges } from '@/html/textChanges';
import type { MessageAttachment } from '@/mail/records';
import { NOTICE_STYLE } from './pictureNotice';

/** Pictures that are attachments of a message and appear in its HTML, which refers to them by id. */

export const INLINE_ATTACHMENT_MAX_BYTES = 3 * 1024 * 1024;
/** The limit for all pictures of one message together. */
export const INLINE_ATTACHMENTS_TOTAL_MAX_BYTES = 5 * 1024 * 1024;

const getId = (source: string | undefined) => /^\s*attachment:(.+?)\s*$/i.exec(source ?? '')?.[1];

/** The attachment ids in a body, each once. */
export function extractInlineAttachmentIdsFromHtml(html: string): string[] {
  const ids = new Set<string>();
  const reader = new MarkupReader(html);
  while (reader.next()) {
    const id = reader.kind === 'open' ? getId(getAttribute(reader, 'src')) : undefined;
    if (id) ids.add(id);
  }
  return [...ids];
}

type SizedAttachment = Pick<MessageAttachment, 'id' | 'content'> & { contentType?: string; size?: number };

interface InlineSelection<Attachment> {
  attachments: readonly Attachment[];
  inlineAttachmentIds: readonly string[];
  /** Whether the picture is already being fetched. It still counts towards the limit. */
  isAlreadyRequested?: (id: string) => boolean;
}

export function selectInlineAttachmentsToLoad<Attachment extends SizedAttachment>({
  attachments,
  inlineAttachmentIds,
  isAlreadyRequested,
}: InlineSelection<Attachment>): { oversizedIds: string[]; toLoad: Attachment[] } {
  const ids = new Set(inlineAttachmentIds);
  const oversizedIds: string[] = [];
  const toLoad: Attachment[] = [];
  let budget = INLINE_ATTACHMENTS_TOTAL_MAX_BYTES;
  for (const attachment of attachments) {
    const { id, content, contentType, size = 0 } = attachment;
    if (!ids.has(id) || content || !(contentType?.startsWith('image/') || saysNothing(contentType))) continue;
    if (size > INLINE_ATTACHMENT_MAX_BYTES || size > budget) {
      oversizedIds.push(id);
      continue;
    }
    budget -= size;
    if (!isAlreadyRequested?.(id)) toLoad.push(attachment);
  }
  return { oversizedIds, toLoad };
}

/** Calls `visit` for each picture that refers to an attachment, with the reader at its address. */
function visitInlineImages(html: string, visit: (id: string, image: MarkupReader) => void) {
  const reader = new MarkupReader(html);
  while (reader.next()) {
    const id =
      reader.kind === 'open' && reader.name === 'img' ? getId(getAttribute(reader, 'src')) : undefined;
    if (id) visit(id, reader);
  }
}

const readContentId = (source = '') => /^\s*cid:(.+?)\s*$/i.exec(source)?.[1];

/**
 * Replaces the sender's names of pictures by attachment ids. In unsealed messages the service has done this already.
 */
export function nameInlineImages(html: string, attachments: readonly { id: string; cid?: string }[]): string {
  const ids = new Map(attachments.flatMap(({ id, cid }) => (cid ? [[cid.replace(/^<|>$/g, ''), id]] : [])));
  if (ids.size === 0 || !/cid:/i.test(html)) return html;
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== 'img') continue;
    const id = ids.get(readContentId(getAttribute(reader, 'src')) ?? '');
    if (!id) continue;
    const { start, end } = reader.findAttribute('src')!;
    changes.replace(start, end, `src="attachment:${escapeHtml(id)}"`);
  }
  return changes.finish();
}

interface LoadedAttachment {
  id: string;
  contentType: string;
  /** Base64. */
  content: string;
}

/** Puts the bytes of the pictures into the HTML. */
export function replaceAttachmentLinksWithDataUrls(
  html: string,
  attachments: readonly LoadedAttachment[] | undefined,
): string {
  if (!html || !attachments?.length) return html;
  try {
    const byId = new Map(attachments.map((attachment) => [attachment.id, attachment]));
    const changes = new TextChanges(html);
    visitInlineImages(html, (id, image) => {
      const attachment = byId.get(id);
      if (!attachment?.content) return;
      const { start, end } = image.findAttribute('src')!;
      const { contentType, content } = attachment;
      changes.replace(start, end, `src="data:${escapeHtml(contentType)};base64,${toBase64(content)}"`);
    });
    return changes.finish();
  } catch (error) {
    console.error('Error replacing attachment links:', error);
    return html;
  }
}

/**
 * The sender's record may hold anything, and a quotation mark would end the attribute. Valid base64 has none; escaping
 * it would copy megabytes.
 */
const toBase64 = (content: string) => (content.includes('"') ? '' : content);

export interface UnavailableImage {
  reason: 'too-large' | 'failed';
  filename?: string;
}

/** Replaces pictures that can't be shown by a notice that says why. `unavailable` is keyed by attachment id. */
export function replaceUnavailableInlineImages(
  html: string,
  unavailable: ReadonlyMap<string, UnavailableImage>,
): string {
  if (!html || !unavailable.size) return html;
  try {
    const changes = new TextChanges(html);
    visitInlineImages(html, (id, { start, end }) => {
      const image = unavailable.get(id);
      if (image) changes.replace(start, end, writePlaceholder(image));
    });
    return changes.finish();
  } catch (error) {
    console.error('Error replacing unavailable inline images:', error);
    return html;
  }
}

function writePlaceholder({ reason, filename }: UnavailableImage): string {
  const name = filename ? ` “${escapeHtml(filename)}”` : '';
  const fate =
    reason === 'too-large'
      ? 'is too large to show here — open it from the attachments.'
      : 'could not be loaded.';
  return `<span style="${NOTICE_STYLE}">Image${name} ${fate}</span>`;
}

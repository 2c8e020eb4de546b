import { useEffect, useMemo, useState } from 'react';
import { ensureAttachmentFile } from '@/attachments/cache';
import type { AttachmentAuth } from '@/attachments/types';
import type { MessageAttachment } from '@/mail/records';
import { fileSystem } from '@/platform/fileSystem';
import {
  extractInlineAttachmentIdsFromHtml,
  selectInlineAttachmentsToLoad,
  type UnavailableImage,
} from '../html/inlineImages';
import type { InlineImages } from '../letter/bodyParts';
import { holdImagePlace } from '../page/imagePlace';
import type { MessagePlace } from './types';
import { useAttachmentAuth } from './useAttachmentAuth';

/** Shown in the page of a letter, by attachment id: data addresses of the pictures that were fetched for it. */
export type FetchedImages = ReadonlyMap<string, string>;

async function loadInlineImageBase64(
  place: MessagePlace,
  { id, filename, contentType, size }: MessageAttachment,
  auth: AttachmentAuth,
): Promise<string> {
  const fileName = filename || `inline-${id}`;
  const { path } = await ensureAttachmentFile(
    { ...place, attachmentId: id, fileName, contentType, size },
    auth,
  );
  return fileSystem.readFile(path, 'base64');
}

/**
 * The pictures that a letter has in its text. Those that the message doesn't carry itself are fetched together, and take
 * their places in the page that is on screen by then.
 */
export function useInlineImages(
  { mailboxId, messageId }: MessagePlace,
  html: string,
  attachments: readonly MessageAttachment[],
): { images: InlineImages; fetched: FetchedImages } {
  const auth = useAttachmentAuth();
  const [fetched, setFetched] = useState<FetchedImages>(new Map());
  const [failed, setFailed] = useState<ReadonlySet<string>>(new Set());
  const { oversizedIds, toLoad } = useMemo(
    () =>
      selectInlineAttachmentsToLoad({
        attachments,
        inlineAttachmentIds: attachments.length > 0 ? extractInlineAttachmentIdsFromHtml(html) : [],
      }),
    [attachments, html],
  );

  useEffect(() => {
    const wanted = toLoad.filter(({ id }) => !fetched.has(id) && !failed.has(id));
    if (wanted.length === 0) return;
    let isAwaited = true;
    const fetchImage = async (attachment: MessageAttachment) => {
      const { id, contentType } = attachment;
      const content = await loadInlineImageBase64({ mailboxId, messageId }, attachment, auth).catch(
        () => null,
      );
      return { id, address: content && `data:${contentType};base64,${content}` };
    };
    void Promise.all(wanted.map(fetchImage)).then((images) => {
      if (!isAwaited) return;
      const arrived = images.flatMap(({ id, address }) => (address ? [[id, address] as const] : []));
      const missing = images.flatMap(({ id, address }) => (address ? [] : [id]));
      if (arrived.length > 0) setFetched(new Map([...fetched, ...arrived]));
      if (missing.length > 0) setFailed(new Set([...failed, ...missing]));
    });
    return () => {
      isAwaited = false;
    };
  }, [toLoad, fetched, failed, mailboxId, messageId, auth]);

  const images = useMemo(() => {
    const unavailable = new Map<string, UnavailableImage>();
    const loaded: InlineImages['loaded'][number][] = [];
    for (const { id, filename, contentType, content } of attachments) {
      if (content) loaded.push({ id, contentType, content });
      else if (oversizedIds.includes(id)) unavailable.set(id, { filename, reason: 'too-large' });
      else if (failed.has(id)) unavailable.set(id, { filename, reason: 'failed' });
      else if (toLoad.some((pending) => pending.id === id)) loaded.push({ id, ...holdImagePlace(id) });
    }
    return { loaded, unavailable };
  }, [attachments, failed, oversizedIds, toLoad]);
  return { images, fetched };
}

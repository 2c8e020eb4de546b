import { useEffect, useMemo, useState } from 'react';
import { ensureAttachmentFile } from '@/attachments/cache';
import type { AttachmentAuth } from '@/attachments/types';
import type { MessageAttachment } from '@/mail/lists/types';
import { fileSystem } from '@/platform/fileSystem';
import {
  extractInlineAttachmentIdsFromHtml,
  selectInlineAttachmentsToLoad,
  type UnavailableImage,
} from '../html/inlineImages';
import type { InlineImages } from '../letter/bodyParts';
import type { MessagePlace } from './types';
import { useAttachmentAuth } from './useAttachmentAuth';

/** A clear pixel holds the place of a picture that is on its way; a browser would draw a broken one. */
const NOTHING_YET = {
  contentType: 'image/gif',
  content: 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7',
};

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

/** The pictures that a letter has in its text. Those that the message doesn't carry itself are fetched together. */
export function useInlineImages(
  { mailboxId, messageId }: MessagePlace,
  html: string,
  attachments: readonly MessageAttachment[],
): InlineImages {
  const auth = useAttachmentAuth();
  /** Base64 by attachment id, or null for a picture that could not be had. */
  const [fetched, setFetched] = useState<ReadonlyMap<string, string | null>>(new Map());
  const { oversizedIds, toLoad } = useMemo(
    () =>
      selectInlineAttachmentsToLoad({
        attachments,
        inlineAttachmentIds: attachments.length > 0 ? extractInlineAttachmentIdsFromHtml(html) : [],
      }),
    [attachments, html],
  );

  useEffect(() => {
    const wanted = toLoad.filter(({ id }) => !fetched.has(id));
    if (wanted.length === 0) return;
    let isAwaited = true;
    const fetchImage = async (attachment: MessageAttachment) => {
      const content = await loadInlineImageBase64({ mailboxId, messageId }, attachment, auth).catch(
        () => null,
      );
      return [attachment.id, content] as const;
    };
    void Promise.all(wanted.map(fetchImage)).then((images) => {
      if (isAwaited) setFetched(new Map([...fetched, ...images]));
    });
    return () => {
      isAwaited = false;
    };
  }, [toLoad, fetched, mailboxId, messageId, auth]);

  return useMemo(() => {
    const unavailable = new Map<string, UnavailableImage>();
    const loaded: InlineImages['loaded'][number][] = [];
    for (const { id, filename, contentType, content } of attachments) {
      const bytes = content ?? fetched.get(id);
      if (bytes) loaded.push({ id, contentType, content: bytes });
      else if (oversizedIds.includes(id)) unavailable.set(id, { filename, reason: 'too-large' });
      else if (bytes === null) unavailable.set(id, { filename, reason: 'failed' });
      else if (toLoad.some((pending) => pending.id === id)) loaded.push({ id, ...NOTHING_YET });
    }
    return { loaded, unavailable };
  }, [attachments, fetched, oversizedIds, toLoad]);
}

/*
 * Supplies the pictures that a message's text refers to. The HTML and the attachment list decide
 * which pictures must be fetched; these go through the attachment cache and are read back as
 * base64. Two results leave the hook: `images`, from which the page is built and which holds a
 * place for each picture still to come, and `fetched`, the data addresses that fill those places
 * later. They are kept apart so that an arriving picture doesn't by itself build the page again; a
 * change in the set of failed pictures does.
 */
import { useEffect, useMemo, useState } from 'react';
import { AttachmentError, isAttachmentCanceled } from '@/attachments/attachmentError';
import { ensureAttachmentFile } from '@/attachments/cache';
import { readPictureType } from '@/attachments/fileTypes';
import type { AttachmentAuth } from '@/attachments/types';
import { createRetries } from '@/mail/live/retries';
import type { MessageAttachment } from '@/mail/records';
import { fileSystem } from '@/platform/fileSystem';
import { useStableCallback } from '@/ui/hooks';
import type { InlineImages } from '../body/bodyParts';
import {
  extractInlineAttachmentIdsFromHtml,
  selectInlineAttachmentsToLoad,
  type UnavailableImage,
} from '../html/inlineImages';
import { holdImagePlace } from '../page/imagePlace';
import type { MessagePlace } from './types';
import { useAttachmentAuth } from './useAttachmentAuth';

/** Pictures that were fetched for the page of a message: data addresses by attachment id. */
type FetchedImages = ReadonlyMap<string, string>;

async function loadInlineImageBase64(
  place: MessagePlace,
  { id, filename, contentType, size }: MessageAttachment,
  auth: AttachmentAuth,
): Promise<string> {
  // A part of the text may have no file name, but the cache needs one, so it is made from the id.
  const fileName = filename || `inline-${id}`;
  const { path } = await ensureAttachmentFile(
    { ...place, attachmentId: id, fileName, contentType, size },
    auth,
  );
  return fileSystem.readFile(path, 'base64');
}

/** Whether another attempt may succeed: the network or the service failed, but the picture may exist. */
const mayComeYet = (failure: unknown) =>
  failure instanceof AttachmentError && (failure.code === 'network' || failure.code === 'http');

interface Outcome {
  id: string;
  /** The picture as a data address; null when it could not be fetched. */
  address: string | null;
  /** Another attempt may succeed. */
  isLost: boolean;
}

/**
 * Reports a failure as an outcome instead of throwing. The pictures are awaited together with
 * `Promise.all`, where a single rejection would lose the results of all the others.
 */
async function fetchImage(
  place: MessagePlace,
  attachment: MessageAttachment,
  auth: AttachmentAuth,
): Promise<Outcome> {
  const { id, contentType } = attachment;
  try {
    const content = await loadInlineImageBase64(place, attachment, auth);
    // Content that isn't recognised as a picture gives a null address without `isLost`: it counts
    // as failed and isn't fetched again, as the same bytes would come back.
    const type = readPictureType(content, contentType);
    return { id, address: type ? `data:${type};base64,${content}` : null, isLost: false };
  } catch (failure) {
    if (!isAttachmentCanceled(failure)) console.warn('[Reader] Failed to load inline attachments:', failure);
    return { id, address: null, isLost: mayComeYet(failure) };
  }
}

/** Fetches the pictures. After a failure of the network or the service it tries again. */
function useFetchedImages(
  { mailboxId, messageId }: MessagePlace,
  attachments: readonly MessageAttachment[],
): { fetched: FetchedImages; failed: ReadonlySet<string> } {
  const auth = useAttachmentAuth();
  const [fetched, setFetched] = useState<FetchedImages>(new Map());
  const [failed, setFailed] = useState<ReadonlySet<string>>(new Set());
  // Reads the newest `fetched` without being a dependency on it. If the effect below depended on
  // `fetched` itself, each arrival would stop the retries and start the work over.
  const isMissing = useStableCallback(({ id }: MessageAttachment) => !fetched.has(id));

  const note = useStableCallback((outcomes: readonly Outcome[]) => {
    // Data addresses are added to the earlier ones in one update, so a retry keeps the pictures of
    // the first round.
    const arrived = outcomes.flatMap(({ id, address }) => (address ? [[id, address] as const] : []));
    if (arrived.length > 0) setFetched(new Map([...fetched, ...arrived]));
    // `failed` only changes when it must: each change builds the whole page again.
    if (outcomes.every(({ id, address }) => failed.has(id) !== Boolean(address))) return;
    const missing = outcomes.filter(({ address }) => !address).map(({ id }) => id);
    // Failures that this round didn't cover are kept. With a and b failed and a round in which
    // only a arrives, `others` is [b] and `missing` is empty, so b alone remains.
    const others = [...failed].filter((id) => outcomes.every((outcome) => outcome.id !== id));
    setFailed(new Set([...others, ...missing]));
  });

  useEffect(() => {
    let isAwaited = true;
    // Pictures already fetched are skipped when the effect runs again, for example after the
    // account's token has changed.
    let wanted = attachments.filter(isMissing);
    const fetchWanted = async () => {
      const place = { mailboxId, messageId };
      const outcomes = await Promise.all(wanted.map((attachment) => fetchImage(place, attachment, auth)));
      // After the cleanup the outcomes belong to an earlier message or account, so they are
      // neither stored nor retried.
      if (!isAwaited) return;
      note(outcomes);
      // `Promise.all` keeps the order of its input, so an outcome has the same index as its
      // attachment. `wanted` must not change between the request and this line. What remains are
      // the pictures that another attempt may bring.
      wanted = wanted.filter((_, index) => outcomes[index]!.isLost);
      if (wanted.length > 0) retries.schedule();
    };
    // `fetchWanted` refers to `retries` before this declaration, which works because it is first
    // called below it.
    const retries = createRetries(() => void fetchWanted());
    if (wanted.length > 0) void fetchWanted();
    return () => {
      isAwaited = false;
      retries.stop();
    };
  }, [attachments, mailboxId, messageId, auth, isMissing, note]);
  return { fetched, failed };
}

/**
 * The pictures in the text of a message. Those that the message doesn't contain are fetched together and put into the
 * page that is already on screen.
 */
export function useInlineImages(
  place: MessagePlace,
  html: string,
  attachments: readonly MessageAttachment[],
): { images: InlineImages; fetched: FetchedImages } {
  // The memo keeps `toLoad` the same array between renders. The fetching effect depends on it and
  // would otherwise start again with every render. Without attachments the HTML isn't searched at
  // all.
  const { oversizedIds, toLoad } = useMemo(
    () =>
      selectInlineAttachmentsToLoad({
        attachments,
        inlineAttachmentIds: attachments.length > 0 ? extractInlineAttachmentIdsFromHtml(html) : [],
      }),
    [attachments, html],
  );
  const { fetched, failed } = useFetchedImages(place, toLoad);

  const images = useMemo(() => {
    const unavailable = new Map<string, UnavailableImage>();
    const loaded: InlineImages['loaded'][number][] = [];
    // The order of the checks matters. Content that came with the message is used whatever its
    // size; then come the reasons why a picture can't be shown, and a place is held only for one
    // that may still arrive. A picture whose retry succeeds leaves `failed` and so gets its place
    // back. Attachments that match no check aren't part of the text and are left out.
    for (const { id, filename, contentType, content } of attachments) {
      if (content)
        loaded.push({ id, contentType: readPictureType(content, contentType) ?? contentType, content });
      else if (oversizedIds.includes(id)) unavailable.set(id, { filename, reason: 'too-large' });
      else if (failed.has(id)) unavailable.set(id, { filename, reason: 'failed' });
      else if (toLoad.some((pending) => pending.id === id)) loaded.push({ id, ...holdImagePlace(id) });
    }
    return { loaded, unavailable };
  }, [attachments, failed, oversizedIds, toLoad]);
  return { images, fetched };
}

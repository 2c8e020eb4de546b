/*
 * Fetches one attachment into a file. The session is made fresh first, then the transfer runs, and
 * a 401 leads to a single second transfer once the session has been renewed. Cancellation is
 * checked at each wait, and failures leave as an `AttachmentError`. The caller owns the file and
 * has to remove what a failed transfer leaves behind.
 */
import { ensureFreshSession, getSessionRenewals, refreshAuthSession } from '@/api/session';
import { downloadToFile } from '@/platform/fileTransfer';
import { AttachmentError, type AttachmentErrorCode } from '../attachmentError';
import { buildAttachmentRequest, buildAttachmentUrl } from '../attachmentRequest';
import type { AttachmentAuth, AttachmentRef } from '../types';

const ATTACHMENT_PROGRESS_INTERVAL_MS = 200;

/**
 * Any other status outside 200 to 299 becomes "http".
 */
const REFUSALS = new Map<number, AttachmentErrorCode>([
  [401, 'unauthorized'],
  [403, 'unauthorized'],
  [404, 'not_found'],
  [410, 'not_found'],
]);

interface Download {
  ref: AttachmentRef;
  auth: AttachmentAuth;
  /** The file to write. After a failure it may be incomplete. */
  path: string;
  canceled: AbortSignal;
  onProgress: (progress: number | null) => void;
}

/** Downloads the file. Rejects with an `AttachmentError`. */
export async function downloadAttachment(download: Download): Promise<void> {
  const { auth, canceled } = download;
  const userId = auth.activeUserId;
  await unlessCanceled(canceled, ensureFreshSession(userId));
  // The count must be read before the transfer. If two downloads get a 401 at count 4 and the
  // first renews to 5, the second sees 5 instead of 4 and just tries again.
  const renewals = getSessionRenewals(userId ?? null);
  let status = await transfer(download);
  if (status === 401 && userId && (await unlessCanceled(canceled, recoverSession(userId, renewals)))) {
    // Without the token of an older version, which the renewed session replaces.
    status = await transfer({ ...download, auth: { activeUserId: userId } });
  }
  if (status < 200 || status >= 300) {
    throw new AttachmentError(REFUSALS.get(status) ?? 'http', `Status ${status}`);
  }
}

/** Renews the session, unless another request has done so since `renewalsBefore`. */
const recoverSession = async (userId: string, renewalsBefore: number): Promise<boolean> =>
  getSessionRenewals(userId) !== renewalsBefore || refreshAuthSession(userId);

function toAttachmentError(failure: unknown, canceled: AbortSignal): AttachmentError {
  // Once cancelled, whatever failure follows is reported as the cancellation, not as a network
  // error.
  if (canceled.aborted) return new AttachmentError('canceled');
  return new AttachmentError('network', failure instanceof Error ? failure.message : String(failure));
}

/**
 * Stops waiting when the user cancels the download. The renewal of the session continues, because other requests need
 * it.
 */
async function unlessCanceled<T>(canceled: AbortSignal, work: Promise<T>): Promise<T> {
  let abort = () => {};
  const aborted = new Promise<never>((_, reject) => {
    abort = () => reject(new AttachmentError('canceled'));
    // A signal that is already aborted fires no further event, so a listener alone would wait in
    // vain.
    if (canceled.aborted) abort();
    canceled.addEventListener('abort', abort);
  });
  try {
    return await Promise.race([work, aborted]);
  } catch (failure) {
    throw toAttachmentError(failure, canceled);
  } finally {
    canceled.removeEventListener('abort', abort);
  }
}

async function transfer({ ref, auth, path, canceled, onProgress }: Download): Promise<number> {
  const url = buildAttachmentUrl(ref.mailboxId, ref.messageId, ref.attachmentId);
  const { uri, headers } = buildAttachmentRequest(url, auth);
  const { status, cancel } = downloadToFile({
    url: uri,
    headers,
    path,
    size: ref.size,
    progressIntervalMs: ATTACHMENT_PROGRESS_INTERVAL_MS,
    onProgress: (received, expected) => {
      // Reports may still arrive after the cancellation and must not bring the progress back.
      if (canceled.aborted) return;
      // Without a length from the response the record's size serves. That size may be too small,
      // so 120 bytes of 100 are reported as 1, not 1.2.
      const total = expected > 0 ? expected : ref.size;
      onProgress(total ? Math.min(1, received / total) : null);
    },
  });
  canceled.addEventListener('abort', cancel);
  try {
    return await status;
  } catch (failure) {
    throw toAttachmentError(failure, canceled);
  } finally {
    canceled.removeEventListener('abort', cancel);
  }
}

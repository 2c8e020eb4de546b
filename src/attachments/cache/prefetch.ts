import { AttachmentError } from '../attachmentError';
import type { AttachmentAuth, AttachmentRef, LocalAttachmentFile } from '../types';
import { getAttachmentKey } from './places';
import { getReadyAttachmentFile } from './statuses';
import { type AttachmentTask, ensureAttachmentFile } from './tasks';

const ATTACHMENT_PREFETCH_CONCURRENCY = 3;

interface Prefetch {
  start: () => Promise<unknown>;
  reject: (error: AttachmentError) => void;
}

let queue: Prefetch[] = [];
let running = 0;

/**
 * Downloads a file that the user will probably open, a few at a time. `cancel` removes it from the queue, but doesn't
 * stop a download that has begun. The caller may ignore the promise.
 */
export function prefetchAttachmentFile(ref: AttachmentRef, auth: AttachmentAuth): AttachmentTask {
  const ready = getReadyAttachmentFile(getAttachmentKey(ref));
  if (ready) return { cancel: () => {}, promise: Promise.resolve(ready) };

  let prefetch: Prefetch | undefined;
  const promise = new Promise<LocalAttachmentFile>((resolve, reject) => {
    prefetch = { reject, start: () => ensureAttachmentFile(ref, auth).then(resolve, reject) };
    queue.push(prefetch);
  });
  promise.catch(() => undefined);
  pump();
  return { cancel: () => withdraw((waiting) => waiting === prefetch), promise };
}

function pump(): void {
  while (running < ATTACHMENT_PREFETCH_CONCURRENCY) {
    const next = queue.shift();
    if (!next) return;
    running += 1;
    void next.start().then(() => {
      running -= 1;
      pump();
    });
  }
}

function withdraw(isWithdrawn: (prefetch: Prefetch) => boolean): void {
  const withdrawn = queue.filter(isWithdrawn);
  queue = queue.filter((prefetch) => !isWithdrawn(prefetch));
  for (const { reject } of withdrawn) reject(new AttachmentError('canceled'));
}

export const withdrawPrefetches = (): void => withdraw(() => true);

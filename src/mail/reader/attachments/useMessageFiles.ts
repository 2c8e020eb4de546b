/*
 * Runs three effects with separate lifetimes: one follows the open message, one the mounted
 * component, and one the attachment list and the credentials. The pictures are fetched in idle
 * time, and a change of any input cancels that work before it starts anew.
 */
import { useEffect } from 'react';
import { pruneAttachmentCache, releaseSecureAttachments } from '@/attachments/cache';
import type { MessageAttachment } from '@/mail/records';
import { runWhenIdle } from '@/platform/idle';
import { clearImageMemoryCache } from '@/platform/imageCaches';
import { prefetchMessageImages } from './imagePrefetch';
import { useAttachmentAuth } from './useAttachmentAuth';

/** Fetches the open message's pictures ahead, and removes its decrypted files from the device when it closes. */
export function useMessageFiles(
  mailboxId: string,
  messageId: string,
  attachments: readonly MessageAttachment[] | undefined,
): void {
  const auth = useAttachmentAuth();
  useEffect(() => {
    void pruneAttachmentCache();
    return () => void releaseSecureAttachments(mailboxId, messageId);
  }, [mailboxId, messageId]);
  // `clearImageMemoryCache` is itself the cleanup, so it runs on unmount and not on a change of
  // message.
  useEffect(() => clearImageMemoryCache, []);
  useEffect(() => {
    if (!attachments?.length || !(auth.activeUserId || auth.legacyToken)) return;
    // `cancel` first drops the waiting idle task; once that has run, it stops the prefetch
    // instead.
    let cancel = runWhenIdle(() => {
      cancel = prefetchMessageImages({ mailboxId, messageId }, attachments, auth);
    });
    return () => cancel();
  }, [attachments, auth, mailboxId, messageId]);
}

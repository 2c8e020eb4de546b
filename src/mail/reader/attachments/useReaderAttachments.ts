/*
 * Joins the open message's details with the rows of its thread, earlier ones first, as input for
 * the attachment groups. Both are memoized, because the hook that receives them loads and rebuilds
 * whenever their identity changes.
 */
import { useMemo } from 'react';
import type { Conversation } from '../conversation/useConversation';
import type { useOpenMessage } from '../message/useOpenMessage';
import type { ThreadAttachmentGroup } from './attachmentGroups';
import { useThreadAttachmentGroups } from './useThreadAttachmentGroups';

/** The attachments of the open message and of the others in its thread. */
export function useReaderAttachments(
  { mailbox: mailboxId, message, details }: ReturnType<typeof useOpenMessage>,
  { previous, next }: Conversation,
): readonly ThreadAttachmentGroup[] {
  const current = useMemo(() => {
    if (!details) return null;
    const { id: messageId, from, date, attachments, html } = details;
    return { mailboxId, messageId, senderName: from.name, date, attachments, html };
  }, [details, mailboxId]);
  const threads = useMemo(() => [...previous, ...next], [previous, next]);
  // The others may load as soon as `message` is there, even while `details` is still null.
  return useThreadAttachmentGroups({ current, threads, enabled: message !== undefined });
}

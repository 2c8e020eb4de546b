import type { ApiError } from '@/api/types';
import type { DraftReferenceAction, FullMessage } from '@/mail/records';

type DraftLink = NonNullable<FullMessage['draftReference']>;

/**
 * Finds the draft of an answer to the message. A draft of "Reply" also counts for "Reply all", and the other way round.
 */
export function pickDraftReference(
  message: Pick<FullMessage, 'draftReferences' | 'draftReference'> | null | undefined,
  action: DraftReferenceAction,
): DraftLink | null {
  const links = message?.draftReferences;
  if (!links) return null;
  const isForward = action === 'forward';
  const link = links.find((candidate) => (candidate.action === 'forward') === isForward);
  if (link) return link;
  const single = message.draftReference;
  const isListed = links.some(({ id, mailbox }) => id === single?.id && mailbox === single?.mailbox);
  return single && !isListed && !isForward ? single : null;
}

/** The draft no longer exists: it was sent or deleted. */
export const isDraftGone = (error: unknown): boolean => (error as ApiError | undefined)?.status === 404;

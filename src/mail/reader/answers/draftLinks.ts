import type { ApiError } from '@/api/types';
import type { DraftReferenceAction, FullMessage } from '@/mail/records';

type DraftLink = NonNullable<FullMessage['draftReference']>;

/** The unsent answer that a message already has. A reply to all and a reply to one stand in for each other. */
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

/** It was sent or deleted meanwhile. */
export const isDraftGone = (error: unknown): boolean => (error as ApiError | undefined)?.status === 404;

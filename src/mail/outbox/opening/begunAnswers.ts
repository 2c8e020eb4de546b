import type { DraftReferenceAction, SavedDraftRef } from '@/mail/records';
import type { Letter } from '../letter';

interface Answered {
  mailbox: string;
  id: number;
}

/** "Reply" and "Reply all" lead to the same draft. */
const toKey = ({ mailbox, id }: Answered, action: DraftReferenceAction) =>
  `${mailbox}:${id}:${action === 'forward' ? 'forward' : 'reply'}`;

/**
 * Remembers the drafts of answers that this device has stored. On a slow network, the list of messages names them too
 * late.
 */
export function createBegunAnswers() {
  const drafts = new Map<string, SavedDraftRef>();
  return {
    find: (message: Answered, action: DraftReferenceAction) => drafts.get(toKey(message, action)),
    forget: (message: Answered, action: DraftReferenceAction) => void drafts.delete(toKey(message, action)),
    /** Called at the end of a letter. A letter that was sent or discarded has no draft. */
    note({ reference, draft }: Letter): void {
      if (!reference) return;
      const key = toKey(reference, reference.action);
      if (draft) drafts.set(key, { id: draft.id, mailbox: draft.mailbox });
      else drafts.delete(key);
    },
  };
}

export type BegunAnswers = ReturnType<typeof createBegunAnswers>;

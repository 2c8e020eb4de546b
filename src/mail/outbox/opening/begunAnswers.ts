import type { DraftReferenceAction, SavedDraftRef } from '@/mail/records';
import type { Letter } from '../letter';

interface Answered {
  mailbox: string;
  id: number;
}

/** A reply to one and a reply to all stand in for each other. */
const toKey = ({ mailbox, id }: Answered, action: DraftReferenceAction) =>
  `${mailbox}:${id}:${action === 'forward' ? 'forward' : 'reply'}`;

/** The drafts of answers that were stored from here: on a slow line, nobody else tells of them in time. */
export function createBegunAnswers() {
  const drafts = new Map<string, SavedDraftRef>();
  return {
    find: (message: Answered, action: DraftReferenceAction) => drafts.get(toKey(message, action)),
    forget: (message: Answered, action: DraftReferenceAction) => void drafts.delete(toKey(message, action)),
    /** At the end of a letter. One that was sent or thrown away has no draft. */
    note({ reference, draft }: Letter): void {
      if (!reference) return;
      const key = toKey(reference, reference.action);
      if (draft) drafts.set(key, { id: draft.id, mailbox: draft.mailbox });
      else drafts.delete(key);
    },
  };
}

export type BegunAnswers = ReturnType<typeof createBegunAnswers>;

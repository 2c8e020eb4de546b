import type { DraftReferenceAction, SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import { getDraftSender } from '../drafts/draftContent';
import type { Letter } from '../letter';
import { storedSenders } from './storedSenders';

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
    /** What the service doesn't know of a stored draft. Another device may have changed its sender since. */
    complete(account: string, draft: SavedDraftRef, data: ComposerData): ComposerData {
      const known = storedSenders.get(account, draft);
      return known && known.address === data.from?.address ? { ...data, undecided: known.undecided } : data;
    },
    /** Called at the end of a letter. A letter that was sent or discarded has no draft. */
    note({ account, reference, draft, form }: Letter): void {
      if (!reference) return;
      const key = toKey(reference, reference.action);
      if (!draft) {
        drafts.delete(key);
        return;
      }
      drafts.set(key, { id: draft.id, mailbox: draft.mailbox });
      const { address } = getDraftSender(form);
      storedSenders.put(account, draft, { address, undecided: form.undecided ?? {} });
    },
  };
}

export type BegunAnswers = ReturnType<typeof createBegunAnswers>;

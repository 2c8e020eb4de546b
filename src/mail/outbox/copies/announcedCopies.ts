import type { MessageRow } from '@/mail/records';
import type { LostCopy } from './findCopy';
import { isNewEnough } from './readSince';

/** A copy is announced before the answer to its request, and only a few others can come in between. */
const MOST_KEPT = 100;

/** The messages that the service has announced last. They show whether it has stored a letter twice. */
export function createAnnouncedCopies() {
  let rows: readonly MessageRow[] = [];
  return {
    note(row: MessageRow): void {
      const others = rows.filter(({ id, mailbox }) => id !== row.id || mailbox !== row.mailbox);
      rows = [...others, row].slice(-MOST_KEPT);
    },
    /** Those that may be the letter. Only the whole message can tell. */
    list: (mailbox: string, letter: LostCopy): MessageRow[] =>
      rows.filter(
        (row) =>
          row.mailbox === mailbox && row.subject.trim() === letter.subject.trim() && isNewEnough(row, letter),
      ),
  };
}

export type AnnouncedCopies = ReturnType<typeof createAnnouncedCopies>;

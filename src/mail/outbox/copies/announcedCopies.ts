import type { MessageRow } from '@/mail/records';
import type { LostCopy } from './findCopy';
import { isNewEnough } from './readSince';

const INTRO_LENGTH = 60;

export const getIntro = (text: string): string => text.replace(/\s+/g, '').slice(0, INTRO_LENGTH);

/** Whether the row shows the letter, as far as a row can. */
export const isRowOf = (row: MessageRow, letter: LostCopy): boolean =>
  letter.intros?.includes(getIntro(row.intro)) === true &&
  listNames(row.attachments) === listNames(letter.files);

/** Whether the row's text begins with all of the letter's: another device may have gone on with its draft. */
export const hasGrownFrom = ({ intro }: MessageRow, { intros = [] }: LostCopy): boolean =>
  intros.some((own) => own !== '' && getIntro(intro).startsWith(own));

const listNames = (files: readonly { filename: string }[] = []) =>
  JSON.stringify(files.map(({ filename }) => filename).sort());

/** A copy is announced before the answer to its request, and only a few others can come in between. */
const MOST_KEPT = 100;

/** The messages that the service has announced last. They show whether it has stored a letter twice. */
export function createAnnouncedCopies() {
  let rows: readonly MessageRow[] = [];
  return {
    /** Keeps what each message said at first. */
    note(row: MessageRow): void {
      if (rows.some(({ id, mailbox }) => id === row.id && mailbox === row.mailbox)) return;
      rows = [...rows, row].slice(-MOST_KEPT);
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

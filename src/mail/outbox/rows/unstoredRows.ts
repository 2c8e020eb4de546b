import { htmlToPlainText } from '@/html/htmlText';
import type { MessageRow, SavedDraftRef } from '@/mail/records';
import { createSignal } from '@/platform/signal';
import { getDraftSender, saysTheSame } from '../drafts/draftContent';
import type { Letter } from '../letter';
import { toWireEncryptionType } from '../requests/wireEncryption';

const INTRO_LENGTH = 128;

function toRow({ form, folders }: Letter, id: number): MessageRow {
  const { to, cc, bcc, subject, html, attachments, encryption } = form;
  const now = new Date().toISOString();
  return {
    id,
    mailbox: folders.drafts ?? '',
    idate: now,
    date: now,
    from: getDraftSender(form),
    to,
    cc,
    bcc,
    subject,
    intro: htmlToPlainText(html).replace(/\s+/g, ' ').slice(0, INTRO_LENGTH),
    seen: true,
    isDraft: true,
    encryptionType: toWireEncryptionType(encryption.encryptionType) ?? undefined,
    attachments: attachments.map(({ id, filename, size, type }) => ({
      id,
      filename,
      size,
      contentType: type,
    })),
  };
}

interface ShownRow {
  form: Letter['form'];
  row: MessageRow;
}

/** Shows letters as rows in Drafts, the newest first, until the service's list has them as they were closed. */
export function createUnstoredRows() {
  const rows = createSignal<readonly MessageRow[]>([]);
  const shown = new Map<string, ShownRow>();
  /** Ids for letters without a draft at the service. They are negative, and so differ from those of all messages. */
  const ids = new Map<string, number>();

  function getRow(letter: Letter): MessageRow {
    if (!ids.has(letter.id)) ids.set(letter.id, -1 - ids.size);
    const id = letter.draft ? Number(letter.draft.id) : ids.get(letter.id)!;
    const known = shown.get(letter.id);
    // A letter of another window gets a new form each time it is read.
    const isShown =
      known?.row.id === id && (known.form === letter.form || saysTheSame(known.form, letter.form));
    const row = isShown ? known.row : toRow(letter, id);
    shown.set(letter.id, { form: letter.form, row });
    return row;
  }

  return {
    get: rows.get,
    listen: rows.listen,

    /** Call this after every change, with the closed letters of this window and the unstored ones of others. */
    show(letters: readonly Letter[]): void {
      const known = letters.filter(({ folders }) => folders.drafts);
      for (const id of shown.keys()) if (!known.some((letter) => letter.id === id)) shown.delete(id);
      const next = known.map(getRow).reverse();
      const before = rows.get();
      if (next.length !== before.length || next.some((row, place) => row !== before[place])) rows.set(next);
    },

    /** Whether this is the row that the letter had before its draft was stored. */
    isAt: ({ id }: Letter, place: SavedDraftRef): boolean => String(ids.get(id)) === place.id,
  };
}

/** Puts the rows of unstored letters before the folder's messages. */
export function withUnstoredDrafts(
  messages: readonly MessageRow[] | undefined,
  unstored: readonly MessageRow[],
  mailboxId: string | undefined,
): readonly MessageRow[] | undefined {
  const own = unstored.filter(({ mailbox }) => mailbox === mailboxId);
  if (own.length === 0) return messages;
  const others = (messages ?? []).filter(({ id }) => !own.some((row) => row.id === id));
  return [...own, ...others];
}

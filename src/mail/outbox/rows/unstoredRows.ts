import { htmlToPlainText } from '@/html/htmlText';
import type { MessageRow, SavedDraftRef } from '@/mail/records';
import { createSignal } from '@/platform/signal';
import type { Letter } from '../letter';
import { toWireEncryptionType } from '../requests/wireEncryption';

const INTRO_LENGTH = 128;

function toRow({ form, folders }: Letter, id: number): MessageRow {
  const { selectedFrom, to, cc, bcc, subject, html, attachments, encryption } = form;
  const now = new Date().toISOString();
  return {
    id,
    mailbox: folders.drafts ?? '',
    idate: now,
    date: now,
    from: selectedFrom,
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

/** Closed letters as rows of Drafts, the newest first, until the folder's own list shows them as they were closed. */
export function createUnstoredRows() {
  const rows = createSignal<readonly MessageRow[]>([]);
  const shown = new Map<string, ShownRow>();
  /** For letters without a draft at the service; no message there has such an id. */
  const ids = new Map<string, number>();

  function getRow(letter: Letter): MessageRow {
    if (!ids.has(letter.id)) ids.set(letter.id, -1 - ids.size);
    const id = letter.draft ? Number(letter.draft.id) : ids.get(letter.id)!;
    const known = shown.get(letter.id);
    if (known?.form === letter.form && known.row.id === id) return known.row;
    const row = toRow(letter, id);
    shown.set(letter.id, { form: letter.form, row });
    return row;
  }

  return {
    get: rows.get,
    listen: rows.listen,

    /** After every change, with all letters that this window looks after. */
    show(letters: readonly Letter[]): void {
      const closed = letters.filter(
        ({ place, folders }) => (place.at === 'closed' || place.at === 'returning') && folders.drafts,
      );
      for (const id of shown.keys()) if (!closed.some((letter) => letter.id === id)) shown.delete(id);
      const next = closed.map(getRow).reverse();
      const before = rows.get();
      if (next.length !== before.length || next.some((row, place) => row !== before[place])) rows.set(next);
    },

    /** The row may have been drawn before the letter had a draft. */
    isAt: ({ id }: Letter, place: SavedDraftRef): boolean => String(ids.get(id)) === place.id,
  };
}

/** The folder's messages with what only this device has of them in front. */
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

/*
 * Puts a letter from the composer on the list of Drafts, as a row built from its form.
 * `createUnstoredRow` remembers the row's id and the function that takes the row away: `show` sets
 * both, `hide` uses them, and `isAt` tells whether a saved draft is the one that the row stands
 * for.
 */
import { createUnstoredId, showUnstoredDraft } from '@/mail/drafts/unstoredDrafts';
import { toWireEncryptionType } from '@/mail/outbox/requests/wireEncryption';
import type { ComposerForm } from '@/mail/outbox/types';
import type { MessageRow, SavedDraftRef } from '@/mail/records';
import { htmlToPlainText } from '@/smartcards/htmlText';

/**
 * Counted after each run of white space has become one space.
 */
const INTRO_LENGTH = 128;

function toDraftRow(form: ComposerForm, mailbox: string, id: number): MessageRow {
  const { selectedFrom, to, cc, bcc, subject, html, attachments, encryption } = form;
  const now = new Date().toISOString();
  return {
    ...{ id, mailbox, idate: now, date: now, from: selectedFrom, to, cc, bcc, subject },
    intro: htmlToPlainText(html).replace(/\s+/g, ' ').slice(0, INTRO_LENGTH),
    seen: true,
    isDraft: true,
    encryptionType: toWireEncryptionType(encryption.encryptionType) ?? undefined,
    attachments: attachments.map(({ id, filename, size, type }) => ({
      ...{ id, filename, size, contentType: type },
    })),
  };
}

/** The letter on the list of Drafts, while the service can't be reached. */
export function createUnstoredRow(draftsFolder: string | undefined) {
  let shownId: string | null = null;
  let stop = () => {};
  return {
    /** In the place of its stored draft, if there is one. */
    show(form: ComposerForm, draft: SavedDraftRef | null): void {
      // While a row is shown, a further call changes nothing: the row keeps the first call's text
      // until `hide`.
      if (shownId !== null || !draftsFolder) return;
      const id = Number(draft?.id ?? createUnstoredId());
      // A string, because `isAt` compares it strictly with a draft's id.
      shownId = String(id);
      stop = showUnstoredDraft(toDraftRow(form, draftsFolder, id));
    },
    hide(): void {
      shownId = null;
      stop();
    },
    isAt: ({ id }: SavedDraftRef): boolean => id === shownId,
  };
}

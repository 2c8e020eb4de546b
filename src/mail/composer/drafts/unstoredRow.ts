import type { MessageRow } from '@/mail/records';
import { htmlToPlainText } from '@/smartcards/htmlText';
import { toWireEncryptionType } from '../encryption/encryptionTypes';
import type { ComposerForm } from '../types';

const INTRO_LENGTH = 128;

/** A letter as Drafts lists it. */
export function toDraftRow(form: ComposerForm, mailbox: string, id: number): MessageRow {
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

import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm } from '@/mail/outbox/types';
import { addRecipients, toRecipients } from './recipientEntry';

export const FIELD_NAMES: Readonly<Record<RecipientField, string>> = { to: 'To', cc: 'Cc', bcc: 'Bcc' };

/** The address field that the user is filling. It covers the other rows. */
export interface RecipientEntry {
  field: RecipientField;
  text: string;
  /** The text is the address of an existing recipient, which the user is correcting. */
  isEditing: boolean;
}

/** Adds what stands in the open address field to the recipients, even if the user has not confirmed it. */
export function withTypedRecipients(form: ComposerForm, entry: RecipientEntry | null): ComposerForm {
  if (!entry?.text.trim()) return form;
  const { recipients } = addRecipients(form[entry.field], toRecipients(entry.text), Number.POSITIVE_INFINITY);
  return recipients === form[entry.field] ? form : { ...form, [entry.field]: recipients };
}

import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm } from '@/mail/outbox/types';
import { addRecipients, toRecipients } from './recipientEntry';

export const FIELD_NAMES: Readonly<Record<RecipientField, string>> = { to: 'To', cc: 'Cc', bcc: 'Bcc' };

/** The address field that is being filled, over the other rows. */
export interface RecipientEntry {
  field: RecipientField;
  text: string;
  /** The text was a recipient, taken out to be corrected. */
  isEditing: boolean;
}

/** The letter with what stands in the open field: that belongs to it, confirmed or not. */
export function withTypedRecipients(form: ComposerForm, entry: RecipientEntry | null): ComposerForm {
  if (!entry?.text.trim()) return form;
  const { recipients } = addRecipients(form[entry.field], toRecipients(entry.text), Number.POSITIVE_INFINITY);
  return recipients === form[entry.field] ? form : { ...form, [entry.field]: recipients };
}

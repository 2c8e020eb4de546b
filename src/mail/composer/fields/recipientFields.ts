import type { RecipientField } from '../letter';
import type { ComposerForm } from '../types';
import { addRecipients, isAddress, toRecipient } from './recipientEntry';

export const FIELD_NAMES: Readonly<Record<RecipientField, string>> = { to: 'To', cc: 'Cc', bcc: 'Bcc' };

/** The address field that is being filled, over the other rows. */
export interface RecipientEntry {
  field: RecipientField;
  text: string;
  /** The text was a recipient, taken out to be corrected. */
  isEditing: boolean;
}

/** Whatever was typed becomes a recipient; what is no address stands out as one to correct. */
export function withTypedRecipient(form: ComposerForm, entry: RecipientEntry | null): ComposerForm {
  const typed = entry?.text.trim();
  if (!entry || !typed) return form;
  const { recipients } = addRecipients(form[entry.field], [toRecipient(typed)], Number.POSITIVE_INFINITY);
  return { ...form, [entry.field]: recipients };
}

/** What is saved and sent counts an address that was typed to its end but not yet confirmed. */
export const withTypedAddress = (form: ComposerForm, entry: RecipientEntry | null): ComposerForm =>
  entry && isAddress(entry.text.trim()) ? withTypedRecipient(form, entry) : form;

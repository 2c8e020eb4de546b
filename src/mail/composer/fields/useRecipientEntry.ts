import { useMemo, useState } from 'react';
import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm, ComposerRecipient } from '@/mail/outbox/types';
import { hideScreenKeyboard } from '@/platform/keyboardFocus';
import { useStableCallback } from '@/ui/hooks';
import { changeRecipients, type UpdateForm } from '../composerForm';
import { type RecipientEntry, withTypedRecipients } from './recipientFields';

/** The letter's recipients and the address field that is open. */
export function useRecipientEntry(form: ComposerForm, updateForm: UpdateForm, onOpen: () => void) {
  const [entry, setEntry] = useState<RecipientEntry | null>(null);
  return {
    entry,
    /** The form, with recipients that the user typed and has not confirmed yet. */
    addressedForm: useMemo(() => withTypedRecipients(form, entry), [form, entry]),

    /** Opens a field. If a recipient is given, it is taken out of the field for the user to correct. */
    openEntry: useStableCallback((field: RecipientField, recipient?: ComposerRecipient) => {
      if (recipient) {
        const others = form[field].filter(({ address }) => address !== recipient.address);
        updateForm((now) => changeRecipients(now, field, others));
      }
      onOpen();
      setEntry({ field, text: recipient?.address ?? '', isEditing: !!recipient });
    }),

    /** A late change from a field that has closed doesn't open it again. */
    changeEntry: useStableCallback((next: RecipientEntry) => setEntry((now) => now && next)),

    closeEntry: useStableCallback(() => {
      updateForm((now) => withTypedRecipients(now, entry));
      setEntry(null);
      hideScreenKeyboard();
    }),

    setRecipients: useStableCallback((field: RecipientField, recipients: readonly ComposerRecipient[]) =>
      updateForm((now) => changeRecipients(now, field, recipients)),
    ),
  };
}

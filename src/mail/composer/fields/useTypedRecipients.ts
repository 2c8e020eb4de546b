import { useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { COMPOSER_RECIPIENT_LIMITS } from '@/mail/outbox/sending/sendForm';
import type { ComposerRecipient } from '@/mail/outbox/types';
import { useGetSuggestionsQuery } from '@/mail/people/suggestionsApi';
import type { Person } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import { showErrorToast } from '@/ui/toasts';
import {
  addRecipients,
  isEndedByBlank,
  takeCompleteRecipients,
  toRecipient,
  toRecipients,
} from './recipientEntry';
import { FIELD_NAMES, type RecipientEntry } from './recipientFields';
import { suggestRecipients } from './suggestRecipients';

export interface RecipientEntryProps {
  entry: RecipientEntry;
  recipients: readonly ComposerRecipient[];
  onChangeEntry: (entry: RecipientEntry) => void;
  onChangeRecipients: (recipients: readonly ComposerRecipient[]) => void;
  onClose: () => void;
}

/** Handles typing, pasting and choosing in an open address field. */
export function useTypedRecipients({
  entry,
  recipients,
  onChangeEntry,
  onChangeRecipients,
  onClose,
}: RecipientEntryProps) {
  const { field, text, isEditing } = entry;
  const isBlank = text.trim() === '';
  useGetSuggestionsQuery();
  const contacts = useAppSelector((state) => state.composer.suggestions);
  const ownAddress = useAppSelector(userSelectors.getMainAddress);
  const [isOffering, setOffering] = useState(true);

  /** Adds recipients. Those above the limit stay in the text, behind `rest`. Returns true if all were added. */
  const add = (wished: readonly ComposerRecipient[], rest = ''): boolean => {
    const limit = COMPOSER_RECIPIENT_LIMITS[field];
    const result = addRecipients(recipients, wished, limit);
    const left = result.left.map(({ address }) => address);
    if (left.length > 0) {
      showErrorToast(`Too many recipients in ${FIELD_NAMES[field]}. Maximum is ${limit}`);
    }
    if (result.recipients !== recipients) onChangeRecipients(result.recipients);
    if (left.length < wished.length) {
      const remaining = [rest, ...left].filter(Boolean).join(', ');
      onChangeEntry({ field, text: remaining, isEditing: false });
    }
    return left.length === 0;
  };
  const commit = () => isBlank || add(toRecipients(text));
  const without = (address: string) => recipients.filter((recipient) => recipient.address !== address);

  return {
    isBlank,
    suggestions: isOffering ? suggestRecipients({ text, recipients, isEditing, ownAddress, contacts }) : [],

    /** Called when the text field gets the focus. */
    begin: () => setOffering(true),

    change(next: string): void {
      setOffering(true);
      if (isEndedByBlank(text, next)) {
        commit();
        return;
      }
      onChangeEntry({ ...entry, text: next });
      const complete = takeCompleteRecipients(text, next);
      if (complete) add(complete.recipients, complete.rest);
    },

    /** Called when the user presses Enter. */
    finish(): void {
      if (commit()) onClose();
    },

    /** Called when the text field loses the focus. */
    leave(): void {
      setOffering(false);
      if (!isBlank) commit();
      else if (isEditing) onChangeEntry({ ...entry, isEditing: false });
      else onClose();
    },

    choose: ({ address, name }: Person) => void add([toRecipient(address, name)]),

    remove: ({ address }: ComposerRecipient) => onChangeRecipients(without(address)),

    edit({ address }: ComposerRecipient): void {
      // The text field is needed for the address to correct, so what the user was typing is added as a recipient.
      const others = addRecipients(without(address), toRecipients(text), Number.POSITIVE_INFINITY);
      onChangeRecipients(others.recipients);
      onChangeEntry({ field, text: address, isEditing: true });
    },
  };
}

/*
 * Builds the suggestions for an address field from the typed text, the user's own address and the
 * contacts. Candidates are gathered in order of precedence, then reduced to addresses that are new
 * to the field.
 */
import type { ComposerRecipient } from '@/mail/outbox/types';
import type { Person } from '@/mail/records';
import { normalizeAddress } from './addressList';

const SELF_NAME = 'Email to self';

interface SuggestionSources {
  text: string;
  recipients: readonly ComposerRecipient[];
  isEditing: boolean;
  ownAddress: string | undefined;
  contacts: readonly Person[];
}

/** Suggests the user's own address, the typed one and matching contacts, each address once. */
export function suggestRecipients({
  text,
  recipients,
  isEditing,
  ownAddress,
  contacts,
}: SuggestionSources): Person[] {
  const wanted = normalizeAddress(text);
  const self = ownAddress ? [{ address: ownAddress, name: SELF_NAME }] : [];
  // An empty text would match every contact, so it offers at most the own address.
  if (wanted === '') return recipients.length === 0 && !isEditing ? self : [];

  const known = new Set(recipients.map(({ address }) => normalizeAddress(address)));
  const matches = ({ address, name }: Person) =>
    normalizeAddress(address).includes(wanted) || normalizeAddress(name ?? '').includes(wanted);
  const suggestions = [
    ...(isEditing ? [] : self.filter(matches)),
    { address: wanted, name: wanted },
    ...contacts.filter(matches).map(({ address, name }) => ({ address, name: name || address })),
  ];
  const unique = new Map<string, Person>();
  for (const suggestion of suggestions) {
    const address = normalizeAddress(suggestion.address);
    if (!known.has(address) && !unique.has(address)) unique.set(address, suggestion);
  }
  return [...unique.values()];
}

import type { Person } from '@/mail/records';
import type { ComposerRecipient } from '../types';

const ADDRESS = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export const isAddress = (text: string): boolean => ADDRESS.test(text);

const normalize = (address: string) => address.trim().toLowerCase();

export const toRecipient = (address: string, name = address): ComposerRecipient => ({
  address,
  name,
  valid: isAddress(address),
});

const LOCAL_PART = /[a-z0-9._%+-]/i;
const DOMAIN_PART = /[a-z0-9.-]/i;
const WHOLE_DOMAIN = /^.+\.[a-z]{2,}$/i;

interface FoundAddress {
  address: string;
  end: number;
}

/** Every address in a text, however long it is: each at sign is looked at once. */
function findAddresses(text: string): FoundAddress[] {
  const found: FoundAddress[] = [];
  let free = 0;
  for (let at = text.indexOf('@'); at >= 0; at = text.indexOf('@', at + 1)) {
    let start = at;
    while (start > free && LOCAL_PART.test(text.charAt(start - 1))) start -= 1;
    let end = at + 1;
    while (DOMAIN_PART.test(text.charAt(end))) end += 1;
    if (start < at && WHOLE_DOMAIN.test(text.slice(at + 1, end))) {
      found.push({ address: text.slice(start, end), end });
    }
    free = end;
  }
  return found;
}

/**
 * The addresses that a change of the text completes, each once. One at the very end may go on with the next letter, so
 * it counts only where the text came as a whole.
 */
export function findCompleteAddresses(before: string, text: string): string[] {
  const isPasted = text.length > before.length + 1;
  const complete = findAddresses(text).filter(({ end }) => isPasted || end < text.length);
  const unique = new Map(complete.map(({ address }) => [normalize(address), address]));
  const addresses = [...unique.values()];
  // A single address is left to the user, who may still change it.
  return addresses.length === 1 && addresses[0] === text.trim() && !/[\s]$/.test(text) ? [] : addresses;
}

/** A blank after the text confirms it. Phones report the text alone, or too late which key was pressed. */
export const isEndedByBlank = (before: string, text: string): boolean =>
  before.trim() !== '' &&
  text.length === before.length + 1 &&
  /\s$/.test(text) &&
  text.trim() === before.trim();

export interface AddingResult {
  recipients: readonly ComposerRecipient[];
  /** More were wished for than the field takes. */
  isOverLimit: boolean;
}

/** Who is in the field already isn't added again. */
export function addRecipients(
  recipients: readonly ComposerRecipient[],
  wished: readonly ComposerRecipient[],
  limit: number,
): AddingResult {
  const known = new Set(recipients.map(({ address }) => normalize(address)));
  const added = wished.filter(({ address }) => !known.has(normalize(address)));
  const room = Math.max(0, limit - recipients.length);
  return {
    recipients: added.length > 0 && room > 0 ? [...recipients, ...added.slice(0, room)] : recipients,
    isOverLimit: added.length > room,
  };
}

const SELF_NAME = 'Email to self';

interface SuggestionSources {
  text: string;
  recipients: readonly ComposerRecipient[];
  isEditing: boolean;
  ownAddress: string | undefined;
  contacts: readonly Person[];
}

/** The user's own address, what was typed, and whom the service knows; each address once. */
export function suggestRecipients({
  text,
  recipients,
  isEditing,
  ownAddress,
  contacts,
}: SuggestionSources): Person[] {
  const wanted = normalize(text);
  const self = ownAddress ? [{ address: ownAddress, name: SELF_NAME }] : [];
  if (wanted === '') return recipients.length === 0 && !isEditing ? self : [];

  const known = new Set(recipients.map(({ address }) => normalize(address)));
  const matches = ({ address, name }: Person) =>
    normalize(address).includes(wanted) || normalize(name ?? '').includes(wanted);
  const suggestions = [
    ...(isEditing ? [] : self.filter(matches)),
    { address: wanted, name: wanted },
    ...contacts.filter(matches).map(({ address, name }) => ({ address, name: name || address })),
  ];
  const unique = new Map<string, Person>();
  for (const suggestion of suggestions) {
    const address = normalize(suggestion.address);
    if (!known.has(address) && !unique.has(address)) unique.set(address, suggestion);
  }
  return [...unique.values()];
}

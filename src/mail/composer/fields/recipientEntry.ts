import type { ComposerRecipient } from '@/mail/outbox/types';
import type { Person } from '@/mail/records';

/** He stands out until the user has done something about it. */
export const needsCorrection = ({ valid, lacksKey }: ComposerRecipient): boolean =>
  !valid || lacksKey === true;

/** Signs that part one address from the next, or a name from its address, belong to none. */
const ADDRESS = /^[^\s@,;:<>()[\]"\\]+@[\p{L}\p{M}\p{N}_-]+(?:\.[\p{L}\p{M}\p{N}_-]+)+$/u;

export const isAddress = (text: string): boolean => ADDRESS.test(text);

const normalize = (address: string) => address.trim().toLowerCase();

export const toRecipient = (address: string, name = address): ComposerRecipient => ({
  address,
  name,
  valid: isAddress(address),
});

/** A quoted name may hold any sign, and an address in brackets ends what belongs to it. */
const PIECE = /"[^"]*"|<[^<>]*>|[,;\r\n\t]/g;

function splitList(text: string): string[] {
  const entries: string[] = [];
  let start = 0;
  for (const { 0: piece, index } of text.matchAll(PIECE)) {
    if (piece.startsWith('"')) continue;
    const isSeparator = piece.length === 1;
    entries.push(text.slice(start, isSeparator ? index : index + piece.length));
    start = index + piece.length;
  }
  return [...entries, text.slice(start)];
}

interface AddressList {
  /** Each once, in their order. */
  addresses: string[];
  /** All that is no address, as it was typed. */
  rest: string;
}

/** An address is taken whole, between what parts it from its neighbours, or not at all. */
function readAddressList(text: string): AddressList {
  const found = new Map<string, string>();
  const others: string[] = [];
  for (const entry of splitList(text)) {
    const named = entry.endsWith('>') ? entry.slice(entry.lastIndexOf('<') + 1, -1).trim() : '';
    const words = isAddress(named) ? [named] : entry.trim().split(/\s+/);
    for (const word of words) if (isAddress(word)) found.set(normalize(word), word);
    const rest = words.filter((word) => !isAddress(word)).join(' ');
    if (rest) others.push(rest);
  }
  return { addresses: [...found.values()], rest: others.join(', ') };
}

/** Whoever is named in the text. What is no address becomes a recipient to correct: nothing typed is dropped. */
export function toRecipients(text: string): ComposerRecipient[] {
  const { addresses, rest } = readAddressList(text);
  return [...addresses, ...(rest ? [rest] : [])].map((address) => toRecipient(address));
}

const SEPARATORS = /[,;>\s]/g;
const countSeparators = (text: string) => text.match(SEPARATORS)?.length ?? 0;

/**
 * The addresses that a change of the text completes, and what then stays of it; null when there are none. The last one
 * may go on with the next letter, unless the text came as a whole.
 */
export function takeCompleteAddresses(before: string, text: string): AddressList | null {
  const isPasted = text.length > before.length + 1;
  if (!isPasted && countSeparators(text) <= countSeparators(before)) return null;
  const end = isPasted ? text.length : text.search(/(?<![^,;>\s])[^,;>\s]*$/);
  const { addresses, rest } = readAddressList(text.slice(0, end));
  // A single address is left to the user, who may still change it.
  if (addresses.length === 0 || (addresses.length === 1 && addresses[0] === text)) return null;
  return { addresses, rest: [rest, text.slice(end)].filter(Boolean).join(', ') };
}

/** A blank after the text confirms it. Phones report the text alone, or too late which key was pressed. */
export const isEndedByBlank = (before: string, text: string): boolean =>
  before.trim() !== '' &&
  text.length === before.length + 1 &&
  /\s$/.test(text) &&
  text.trim() === before.trim();

export interface AddingResult {
  recipients: readonly ComposerRecipient[];
  /** For whom the field has no room. */
  left: readonly ComposerRecipient[];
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
    left: added.slice(room),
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

import type { ComposerRecipient } from '@/mail/outbox/types';

/** Whether the user has to correct or remove this recipient before the letter can be sent. */
export const needsCorrection = ({ valid, lacksKey }: ComposerRecipient): boolean =>
  !valid || lacksKey === true;

/** Separators between addresses, and those between a name and its address, can't be part of an address. */
const ADDRESS = /^[^\s@,;:<>()[\]"\\]+@[\p{L}\p{M}\p{N}_-]+(?:\.[\p{L}\p{M}\p{N}_-]+)+$/u;

export const isAddress = (text: string): boolean => ADDRESS.test(text);

export const normalizeAddress = (address: string) => address.trim().toLowerCase();

export const toRecipient = (address: string, name = address): ComposerRecipient => ({
  address,
  name,
  valid: isAddress(address),
});

/** A quoted name may contain separators. An address in angle brackets ends its entry. */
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
  /** Without duplicates, in the order of the text. */
  addresses: string[];
  /** The text that is no address, as the user typed it. */
  rest: string;
}

/** Finds the addresses in a list. Only a whole word between separators counts, never a part of one. */
function readAddressList(text: string): AddressList {
  const found = new Map<string, string>();
  const others: string[] = [];
  for (const entry of splitList(text)) {
    const named = entry.endsWith('>') ? entry.slice(entry.lastIndexOf('<') + 1, -1).trim() : '';
    const words = isAddress(named) ? [named] : entry.trim().split(/\s+/);
    for (const word of words) if (isAddress(word)) found.set(normalizeAddress(word), word);
    const rest = words.filter((word) => !isAddress(word)).join(' ');
    if (rest) others.push(rest);
  }
  return { addresses: [...found.values()], rest: others.join(', ') };
}

/**
 * Makes recipients of a text. Text that is no address becomes a recipient to correct, so that nothing typed is lost.
 */
export function toRecipients(text: string): ComposerRecipient[] {
  const { addresses, rest } = readAddressList(text);
  return [...addresses, ...(rest ? [rest] : [])].map((address) => toRecipient(address));
}

const SEPARATORS = /[,;>\s]/g;
const countSeparators = (text: string) => text.match(SEPARATORS)?.length ?? 0;

/**
 * Returns the addresses that the latest change completed, and the text that remains; null if there are none. While the
 * user types, the last address is not complete yet. After pasting, it is.
 */
export function takeCompleteAddresses(before: string, text: string): AddressList | null {
  const isPasted = text.length > before.length + 1;
  if (!isPasted && countSeparators(text) <= countSeparators(before)) return null;
  const end = isPasted ? text.length : text.search(/(?<![^,;>\s])[^,;>\s]*$/);
  const { addresses, rest } = readAddressList(text.slice(0, end));
  // A single address stays as text, since the user may still change it.
  if (addresses.length === 0 || (addresses.length === 1 && addresses[0] === text)) return null;
  return { addresses, rest: [rest, text.slice(end)].filter(Boolean).join(', ') };
}

/**
 * Whether the user has typed a space behind the text, which confirms it. The text is compared, because some phones
 * report the pressed key too late or not at all.
 */
export const isEndedByBlank = (before: string, text: string): boolean =>
  before.trim() !== '' &&
  text.length === before.length + 1 &&
  /\s$/.test(text) &&
  text.trim() === before.trim();

interface AddingResult {
  recipients: readonly ComposerRecipient[];
  /** The recipients that exceed the field's limit. */
  left: readonly ComposerRecipient[];
}

/** Adds recipients up to the limit, and skips those that the field has already. */
export function addRecipients(
  recipients: readonly ComposerRecipient[],
  wished: readonly ComposerRecipient[],
  limit: number,
): AddingResult {
  const known = new Set(recipients.map(({ address }) => normalizeAddress(address)));
  const added = wished.filter(({ address }) => !known.has(normalizeAddress(address)));
  const room = Math.max(0, limit - recipients.length);
  return {
    recipients: added.length > 0 && room > 0 ? [...recipients, ...added.slice(0, room)] : recipients,
    left: added.slice(room),
  };
}

import type { ComposerRecipient } from '@/mail/outbox/types';
import { type AddressList, isAddress, normalizeAddress, readAddressList } from './addressList';

/** Whether the user has to correct or remove this recipient before the letter can be sent. */
export const needsCorrection = ({ valid, lacksKey }: ComposerRecipient): boolean =>
  !valid || lacksKey === true;

export const toRecipient = (address: string, name = address): ComposerRecipient => ({
  address,
  name,
  valid: isAddress(address),
});

/**
 * Makes recipients of a text. Text that is no address becomes a recipient to correct, so that nothing typed is lost.
 */
export function toRecipients(text: string): ComposerRecipient[] {
  const { recipients, rest } = readAddressList(text);
  return rest ? [...recipients, toRecipient(rest)] : recipients;
}

const SEPARATORS = /[,;>\s]/g;
const countSeparators = (text: string) => text.match(SEPARATORS)?.length ?? 0;

/**
 * Returns the recipients that the latest change completed, and the text that remains; null if there are none. While the
 * user types, the last address is not complete yet. After pasting, it is.
 */
export function takeCompleteRecipients(before: string, text: string): AddressList | null {
  const isPasted = text.length > before.length + 1;
  if (!isPasted && countSeparators(text) <= countSeparators(before)) return null;
  const end = isPasted ? text.length : text.search(/(?<![^,;>\s])[^,;>\s]*$/);
  const { recipients, rest } = readAddressList(text.slice(0, end));
  // A single address stays as text, since the user may still change it.
  if (recipients.length === 0 || recipients[0]!.address === text) return null;
  return { recipients, rest: [rest, text.slice(end)].filter(Boolean).join(', ') };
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

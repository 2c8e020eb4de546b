/*
 * Turns the To, Cc and Bcc recipients of a letter into entries with public keys, or into lists of
 * those who have none. Each distinct address is looked up once, and the answers are then spread
 * back over the fields in their original order. Keys are returned only when every lookup has
 * succeeded.
 */
import type { ApiError } from '@/api/types';
import type { Person } from '@/mail/records';
import type { ComposerRecipient } from '../types';
import type { RecipientField } from './sendForm';

export type RecipientKeyEntry = Person & { publicKey: string };

type ByField<Entry> = Record<RecipientField, Entry[]>;

export type RecipientKeyLookup =
  | ({ success: true } & ByField<RecipientKeyEntry>)
  /** The recipients without a key. None if the lookup itself failed. */
  | ({ success: false; lookupFailed?: true } & ByField<Person>);

export class V2vKeyUnavailableError extends Error {
  override name = 'V2vKeyUnavailableError';

  constructor(address: string) {
    super(`No v2v public key for ${address}`);
  }
}

export const isV2vKeyMissingError = (error: unknown): boolean =>
  error instanceof V2vKeyUnavailableError || (error as ApiError | null)?.status === 404;

const groupBy = <Entry>(group: (field: RecipientField) => Entry[]): ByField<Entry> => ({
  to: group('to'),
  cc: group('cc'),
  bcc: group('bcc'),
});

/**
 * Requests the keys of all recipients at the same time. The result tells recipients without a key from a failed lookup.
 */
export async function getPublicKeysFromFields(
  fields: ByField<Pick<ComposerRecipient, 'address' | 'name'>>,
  lookup: (address: string) => Promise<string>,
): Promise<RecipientKeyLookup> {
  const everybody = [...fields.to, ...fields.cc, ...fields.bcc];
  const addresses = [...new Set(everybody.map(({ address }) => address))];
  // Unlike `Promise.all`, this waits for every answer, so one rejection doesn't hide the others.
  // The answers keep the order of `addresses`, which lets the loop pair them by index.
  const answers = await Promise.allSettled(addresses.map(lookup));
  const keys = new Map<string, string>();
  const missing = new Set<string>();
  // A failure of another kind outweighs missing keys: with one 404 and one 500, the result is
  // `lookupFailed` with empty fields, because the list of missing keys would be incomplete.
  for (const [index, answer] of answers.entries()) {
    const address = addresses[index] ?? '';
    if (answer.status === 'fulfilled') keys.set(address, answer.value);
    else if (isV2vKeyMissingError(answer.reason)) missing.add(address);
    else return { success: false, lookupFailed: true, to: [], cc: [], bcc: [] };
  }

  const listed = (field: RecipientField) => fields[field].map(({ address, name }) => ({ address, name }));
  if (missing.size > 0) {
    // An address without a key that stands in both To and Cc is listed in both.
    const unreachable = groupBy((field) => listed(field).filter(({ address }) => missing.has(address)));
    return { success: false, ...unreachable };
  }
  const withKey = (entry: Person) => ({ ...entry, publicKey: keys.get(entry.address) ?? '' });
  return { success: true, ...groupBy((field) => listed(field).map(withKey)) };
}

import type { MailAddress, MessageRow, SavedDraftRef } from '@/mail/records';
import type { ComposerForm } from '../types';
import type { LetterRequests } from './letterRequests';

/** By how much the clocks of device and service may differ. */
export const CLOCK_TOLERANCE_MS = 120_000;

/** A letter whose request was sent, and whose answer never came. */
export interface UnansweredLetter {
  form: Pick<ComposerForm, 'subject' | 'to' | 'cc'>;
  /** When the request began. */
  since: number;
}

type Copy = { mailbox: string; id: number | string };

const toKey = ({ mailbox, id }: Copy) => `${mailbox}:${id}`;

/** The service has said whose copy this is: it isn't that of a letter whose answer was lost. */
export function noteStored({ named }: Pick<LetterRequests, 'named'>, copy: Copy): void {
  named.add(toKey(copy));
}

const toAddresses = (people: readonly Pick<MailAddress, 'address'>[] = []) =>
  people
    .map(({ address }) => address.trim().toLowerCase())
    .sort()
    .join(' ');

/** Lists need not name who got a blind copy. */
export function isCopyOf(row: MessageRow, { form, since }: UnansweredLetter): boolean {
  return (
    Date.parse(row.idate) >= since - CLOCK_TOLERANCE_MS &&
    row.subject.trim() === form.subject.trim() &&
    toAddresses(row.to) === toAddresses(form.to) &&
    toAddresses(row.cc) === toAddresses(form.cc)
  );
}

/**
 * Whether the service has stored the letter all the same: then it lies among the newest of the folder. Rejects when the
 * folder can't be read.
 */
export async function findStoredCopy(
  requests: Pick<LetterRequests, 'readNewest' | 'named'>,
  mailbox: string,
  letter: UnansweredLetter,
): Promise<SavedDraftRef | null> {
  const { results } = await requests.readNewest(mailbox);
  const copy = results.find((row) => !requests.named.has(toKey(row)) && isCopyOf(row, letter));
  if (!copy) return null;
  noteStored(requests, copy);
  return { id: String(copy.id), mailbox: copy.mailbox };
}

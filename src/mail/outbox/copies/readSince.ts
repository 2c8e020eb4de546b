import type { MessageRow } from '@/mail/records';
import type { LetterRequests } from '../requests/letterRequests';

interface Wanted {
  subject: string;
  /** The date of the newest message that was there before, or 0 if none was known. */
  since: number;
}

export const isNewEnough = ({ idate }: Pick<MessageRow, 'idate'>, { since }: Pick<Wanted, 'since'>) =>
  !(Date.parse(idate) < since);

/**
 * The rows of a folder that are as new as the wanted letter, the newest first. It reads as many pages as that takes:
 * many others may have been stored meanwhile. If the time isn't known, the service searches for the subject. Rejects if
 * the folder can't be read.
 */
export async function readSince(
  { readFolder }: Pick<LetterRequests, 'readFolder'>,
  mailbox: string,
  { subject, since }: Wanted,
): Promise<MessageRow[]> {
  const search = since ? undefined : subject.trim() || undefined;
  const found: MessageRow[] = [];
  let cursor: string | undefined;
  do {
    const { results, nextCursor } = await readFolder({ mailbox, search, cursor });
    found.push(...results.filter((row) => isNewEnough(row, { since })));
    const oldest = results.at(-1);
    // Without a time and a subject, only the newest messages are searched: there may be thousands of others.
    const mayHaveMore = oldest && isNewEnough(oldest, { since }) && (since || search);
    cursor = mayHaveMore ? nextCursor : undefined;
  } while (cursor);
  return found;
}

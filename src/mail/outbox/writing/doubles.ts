import type { MessageRow } from '@/mail/records';
import { readSince } from '../copies/readSince';
import { toAddresses } from '../requests/letterMark';
import type { LetterAtWork } from '../runner/work';

type Addressed = Pick<MessageRow, 'subject' | 'to' | 'cc'>;

const describe = ({ subject, to, cc }: Addressed) =>
  JSON.stringify([subject.trim(), toAddresses(to), toAddresses(cc)]);

/**
 * Whether another device has sent a letter with the same subject to the same people since then. The text isn't
 * compared, because the other device may have sent an earlier version of the draft.
 */
export async function hasDouble(
  { requests, named }: Pick<LetterAtWork, 'requests' | 'named'>,
  sentFolder: string,
  letter: Addressed,
  since: number,
): Promise<boolean> {
  const rows = await readSince(requests, sentFolder, { subject: letter.subject, since });
  return rows.some((row) => !named.has(row) && describe(row) === describe(letter));
}

import type { MessageRow } from '@/mail/records';
import { toAddresses } from '../requests/letterMark';
import type { LetterAtWork } from '../runner/work';

type Addressed = Pick<MessageRow, 'subject' | 'to' | 'cc'>;

const describe = ({ subject, to, cc }: Addressed) =>
  JSON.stringify([subject.trim(), toAddresses(to), toAddresses(cc)]);

/**
 * Whether a letter of that subject has gone to the same people since then, and not as one that this device knows of. Its
 * text may differ: another device has sent the draft as that was.
 */
export async function hasDouble(
  { requests, named }: Pick<LetterAtWork, 'requests' | 'named'>,
  sentFolder: string,
  letter: Addressed,
  since: number,
): Promise<boolean> {
  const { results } = await requests.readNewest(sentFolder);
  return results.some(
    (row) => !(Date.parse(row.idate) < since) && !named.has(row) && describe(row) === describe(letter),
  );
}

import type { MessageRow } from '@/mail/records';

export type ThreadSortOrder = 'newest' | 'oldest';

type ThreadRow = Pick<MessageRow, 'id' | 'idate'>;

/** The other messages of a thread, divided into those above and those below the open one. */
export interface ThreadSplit<Row> {
  previous: Row[];
  next: Row[];
}

const getReceivedAt = ({ idate }: ThreadRow): number => Date.parse(idate) || 0;

/** Earlier messages stand above the open one and later ones below it. Both parts are sorted by `order`. */
export function sortThreads<Row extends ThreadRow>(
  others: readonly Row[],
  openMessage: Pick<MessageRow, 'id' | 'date'> | null | undefined,
  order: ThreadSortOrder,
): ThreadSplit<Row> {
  if (!openMessage) return { previous: [...others], next: [] };
  const sign = order === 'newest' ? -1 : 1;
  const sorted = [...others].sort(
    (a, b) => sign * (getReceivedAt(a) - getReceivedAt(b)) || sign * (a.id - b.id),
  );
  const openedAt = Date.parse(openMessage.date);
  const isEarlier = (row: Row) => {
    const difference = Number.isNaN(openedAt) ? 0 : getReceivedAt(row) - openedAt;
    return difference === 0 ? row.id < openMessage.id : difference < 0;
  };
  return { previous: sorted.filter(isEarlier), next: sorted.filter((row) => !isEarlier(row)) };
}

import { getCachedLists } from '@/mail/lists/messagePages';
import type { StoreState } from '@/store/state';

type Place = { mailbox: string; id: number | string };

const toPlaceKey = ({ mailbox, id }: Place) => `${mailbox}:${id}`;

/**
 * The messages that the service has named in its answers to letters: none of them is taken for another letter's copy. And
 * the newest date that it has given to any message, which tells what came later without asking the phone's clock.
 */
export function createNamedCopies(getState: () => StoreState) {
  const named = new Set<string>();
  let newest = 0;

  function noteDate(idate: string): void {
    newest = Math.max(newest, Date.parse(idate) || 0);
  }

  return {
    has: (place: Place): boolean => named.has(toPlaceKey(place)),
    add: (place: Place): void => void named.add(toPlaceKey(place)),
    noteDate,
    getNewestDate(): number {
      for (const { data } of getCachedLists(getState())) if (data.results[0]) noteDate(data.results[0].idate);
      return newest;
    },
  };
}

export type NamedCopies = ReturnType<typeof createNamedCopies>;

import { getCachedLists } from '@/mail/lists/cachedMail';
import type { StoreState } from '@/store/state';

type Place = { mailbox: string; id: number | string };

const toPlaceKey = ({ mailbox, id }: Place) => `${mailbox}:${id}`;

/**
 * Remembers the messages that belong to letters of this device, so that none is taken for another lost letter. Also
 * remembers the newest date of any message: what comes later is recognised without the phone's clock, which may be
 * wrong.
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

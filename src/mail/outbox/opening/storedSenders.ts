import type { SavedDraftRef } from '@/mail/records';
import type { Undecided } from '@/mail/routeParams';
import { type CacheEntry, createDeviceCache } from '@/platform/deviceCache';
import { number, record, text } from '@/platform/shape';

const RECORD_PREFIX = 'stored-sender:';
const DAY_MS = 24 * 60 * 60 * 1000;

/** What the service doesn't know of the sender of a stored draft. */
export interface StoredSender {
  /** The address that the draft was stored under. */
  address: string;
  undecided: Undecided;
}

const senders = createDeviceCache<CacheEntry>({
  name: 'stored-senders',
  indexKey: 'stored-senders-index',
  recordPrefix: RECORD_PREFIX,
  bounds: { entries: 100, ageMs: 90 * DAY_MS },
});

const isStoredSender = record<StoredSender>({
  address: text,
  undecided: record<Undecided>({
    from: record({ name: text, address: text }),
    answered: record({ mailbox: text, id: number, addressId: text }),
    recipients: (value) => Array.isArray(value) && value.every(text),
  }),
});

const getKey = (account: string, { mailbox, id }: SavedDraftRef) =>
  `${RECORD_PREFIX}${account}:${mailbox}:${id}`;

/** Whether the user has chosen the sender of a draft. If this is lost, Send asks about the sender. */
export const storedSenders = {
  get(account: string, draft: SavedDraftRef): StoredSender | null {
    const entry = senders.find(getKey(account, draft));
    return entry
      ? senders.read(entry, (value) => (isStoredSender(value) ? (value as StoredSender) : null))
      : null;
  },
  put(account: string, draft: SavedDraftRef, sender: StoredSender): void {
    senders.put({ key: getKey(account, draft), userId: account }, JSON.stringify(sender));
  },
  removeAccount: senders.removeAccount,
  clear: senders.clear,
};

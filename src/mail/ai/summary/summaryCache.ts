import type { MessageRow } from '@/mail/records';
import { type CacheEntry, createDeviceCache } from '@/platform/deviceCache';

const RECORD_PREFIX = 'summary-v2:';
const DAY_MS = 24 * 60 * 60 * 1000;

const summaries = createDeviceCache<CacheEntry>({
  name: 'summary-cache-storage',
  indexKey: 'summary-index-v2',
  recordPrefix: RECORD_PREFIX,
  bounds: { entries: 200, bytes: 1024 * 1024, ageMs: 90 * DAY_MS },
  // The former cache had no account in its keys, but ids of messages repeat between folders and accounts.
  formerKeys: ['summary-cache'],
});

type Summarized = Pick<MessageRow, 'mailbox' | 'id'>;

const getKey = (userId: string, { mailbox, id }: Summarized) => `${RECORD_PREFIX}${userId}:${mailbox}:${id}`;

/** Finished summaries, stored on the device: a second request for the same one is answered at once. */
export const summaryCache = {
  get(userId: string | null, message: Summarized): string {
    const entry = userId ? summaries.find(getKey(userId, message)) : undefined;
    const html = entry && summaries.read(entry, (record) => (typeof record === 'string' ? record : null));
    if (html === null) console.warn('Failed to load summary cache:', message);
    return html ?? '';
  },
  put(userId: string | null, message: Summarized, html: string): void {
    if (!userId) return;
    const record = JSON.stringify(html);
    const entry = { key: getKey(userId, message), userId, size: record.length * 2 };
    if (!summaries.put(entry, record)) console.warn('Failed to cache summary:', message);
  },
  removeAccount: summaries.removeAccount,
  clear: summaries.clear,
};

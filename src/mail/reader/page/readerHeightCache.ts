import { attempt, readJson, writeJson } from '@/platform/deviceCache';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';

/**
 * The heights of messages, so that a message has its full height at once when it is opened again. Heights reveal
 * nothing of the content.
 */

const STORE = 'reader-height-cache-storage';
const KEY = 'reader-height-cache-v1';
const MOST_ENTRIES = 300;
/** A smaller difference isn't written. */
const SAME_HEIGHT = 8;

interface HeightCacheEntry {
  /** Height. */
  h: number;
  /** When the height was last written or confirmed. */
  t: number;
}

/** Without storage, the heights are kept until the application ends. */
export function createHeightCache(openStore: () => KeyValueStore) {
  let store: KeyValueStore | null = null;
  let entries: Map<string, HeightCacheEntry> | undefined;

  function load(): Map<string, HeightCacheEntry> {
    if (entries) return entries;
    store = attempt(openStore, null);
    const stored = store && readJson(store, KEY);
    const isRecord = typeof stored === 'object' && stored !== null && !Array.isArray(stored);
    entries = new Map(isRecord ? Object.entries(stored).filter(([, entry]) => entry?.h > 0) : []);
    return entries;
  }

  const getKey = (mailboxId: string, messageId: string | number | null | undefined) =>
    mailboxId && (messageId ?? '') !== '' ? `${mailboxId}:${messageId}` : null;

  return {
    get(mailboxId: string, messageId: string | number | null | undefined): number | null {
      const key = getKey(mailboxId, messageId);
      return (key && load().get(key)?.h) || null;
    },

    set(mailboxId: string, messageId: string | number | null | undefined, height: number): void {
      const key = getKey(mailboxId, messageId);
      if (!key || !(height > 0)) return;
      const known = load();
      const entry = known.get(key);
      const h = Math.round(height);
      const t = Date.now();
      if (entry && Math.abs(entry.h - h) < SAME_HEIGHT) {
        entry.t = t;
        return;
      }
      known.set(key, { h, t });
      const excess = known.size - MOST_ENTRIES;
      if (excess > 0) {
        const oldest = [...known].sort(([, a], [, b]) => a.t - b.t).slice(0, excess);
        for (const [old] of oldest) known.delete(old);
      }
      if (store) writeJson(store, KEY, Object.fromEntries(known));
    },
  };
}

export const readerHeightCache = createHeightCache(() => openKeyValueStore(STORE));

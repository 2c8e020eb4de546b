import {
  attempt,
  openOnFirstUse,
  readIndex,
  readJson,
  removeKey,
  removeStrays,
  writeIndex,
} from '@/platform/deviceCache';
import { isCacheableMessage } from './messageBody';
import type { FullMessage } from './types';

const INDEX_KEY = 'message-body-cache-index-v3';
const FORMER_KEYS = ['message-body-cache-v1', 'message-body-cache-v2'];
const RECORD_PREFIX = 'message-body-cache-v3:';
const getKey = (userId: string, mailbox: string, id: number | string) =>
  `${RECORD_PREFIX}${userId}:${mailbox}:${id}`;

/** Over all accounts together. */
const MAX_ENTRIES = 50;
const MAX_RECORD_BYTES = 512 * 1024;
const MAX_TOTAL_BYTES = 8 * 1024 * 1024;
const MAX_AGE_MS = 14 * 24 * 60 * 60 * 1000;
/** Reading a message moves it to the front at most this often, so that opening mail rarely writes. */
const TOUCH_INTERVAL_MS = 5 * 60 * 1000;
/** Every fetch stores its answer; one that brought nothing new within this time is not written again. */
const DUPLICATE_WINDOW_MS = 60_000;

export interface BodyCacheIndexEntry {
  key: string;
  userId: string;
  mailbox: string;
  messageId: number;
  savedAt: number;
  touchedAt: number;
  /** Two bytes for each UTF-16 unit of the stored text. */
  size: number;
  /** Holds over the record's own: it follows the list without the record being written again. */
  seen?: boolean;
}

const getStore = openOnFirstUse('message-body-cache-storage', (store) => {
  for (const key of FORMER_KEYS) removeKey(store, key);
  removeStrays(store, RECORD_PREFIX, readEntries(store));
});

const isExpired = ({ savedAt }: BodyCacheIndexEntry, now: number) => now - savedAt > MAX_AGE_MS;

/** Keeps the entries touched last, within the bounds; a smaller one may stay where a larger one had to go. */
export function pruneIndex(
  entries: readonly BodyCacheIndexEntry[],
  now: number = Date.now(),
): { kept: BodyCacheIndexEntry[]; evicted: BodyCacheIndexEntry[] } {
  const kept = new Set<BodyCacheIndexEntry>();
  let total = 0;
  const recent = entries.filter((entry) => !isExpired(entry, now)).sort((a, b) => b.touchedAt - a.touchedAt);
  for (const entry of recent) {
    if (kept.size >= MAX_ENTRIES || total + entry.size > MAX_TOTAL_BYTES) continue;
    kept.add(entry);
    total += entry.size;
  }
  return { kept: [...kept], evicted: entries.filter((entry) => !kept.has(entry)) };
}

type Store = NonNullable<ReturnType<typeof getStore>>;

const readEntries = (store: Store) => readIndex<BodyCacheIndexEntry>(store, INDEX_KEY);

function readRecord(store: Store, entry: BodyCacheIndexEntry): FullMessage | null {
  const record = readJson(store, entry.key) as FullMessage | undefined;
  if (!isCacheableMessage(record)) return null;
  if (record.mailbox !== entry.mailbox || record.id !== entry.messageId) return null;
  return { ...record, seen: entry.seen };
}

function put(userId: string | null | undefined, message: FullMessage): void {
  if (!userId || !isCacheableMessage(message)) return;
  const store = getStore();
  if (!store) return;

  const attachments = (message.attachments ?? []).map(({ content: _, ...attachment }) => attachment);
  const text = attempt(() => JSON.stringify({ ...message, attachments }), null);
  if (text === null) return;
  const size = text.length * 2;
  if (size > MAX_RECORD_BYTES) return;

  const now = Date.now();
  const { mailbox, id, seen } = message;
  const key = getKey(userId, mailbox, id);
  const entries = readEntries(store);
  const known = entries.find((entry) => entry.key === key);
  const isRepeated = known?.size === size && known.seen === seen && now - known.savedAt < DUPLICATE_WINDOW_MS;
  if (isRepeated) return;

  const isStored = attempt(() => {
    store.set(key, text);
    return true;
  }, false);
  if (!isStored) return;

  const entry = { key, userId, mailbox, messageId: id, savedAt: now, touchedAt: now, size, seen };
  const { kept, evicted } = pruneIndex([entry, ...entries.filter((other) => other.key !== key)], now);
  for (const { key: evictedKey } of evicted) removeKey(store, evictedKey);
  writeIndex(store, INDEX_KEY, kept);
  attempt(() => {
    if (store.size > MAX_TOTAL_BYTES) store.trim();
  }, undefined);
}

function get(userId: string | null | undefined, mailbox: string, id: number | string): FullMessage | null {
  const store = userId && mailbox && id ? getStore() : null;
  if (!userId || !store) return null;

  const now = Date.now();
  const key = getKey(userId, mailbox, id);
  const entries = readEntries(store);
  const entry = entries.find((candidate) => candidate.key === key);
  if (!entry || isExpired(entry, now)) return null;

  const message = readRecord(store, entry);
  if (!message) {
    removeKey(store, key);
    writeIndex(
      store,
      INDEX_KEY,
      entries.filter((other) => other !== entry),
    );
  } else if (now - entry.touchedAt > TOUCH_INTERVAL_MS) {
    entry.touchedAt = now;
    writeIndex(store, INDEX_KEY, entries);
  }
  return message;
}

/** All messages of the account, the one touched last first. */
function hydrate(userId: string | null | undefined): FullMessage[] {
  const store = userId ? getStore() : null;
  if (!store) return [];

  const { kept, evicted } = pruneIndex(readEntries(store));
  for (const { key } of evicted) removeKey(store, key);
  const messages: FullMessage[] = [];
  const valid = kept.filter((entry) => {
    if (entry.userId !== userId) return true;
    const message = readRecord(store, entry);
    if (message) messages.push(message);
    else removeKey(store, entry.key);
    return message !== null;
  });
  if (evicted.length > 0 || valid.length < kept.length) writeIndex(store, INDEX_KEY, valid);
  return messages;
}

function setSeen(
  userId: string | null | undefined,
  mailbox: string,
  id: number | string,
  seen: boolean,
): void {
  const store = userId && mailbox && id ? getStore() : null;
  if (!userId || !store) return;
  const now = Date.now();
  const key = getKey(userId, mailbox, id);
  const entries = readEntries(store);
  const entry = entries.find((candidate) => candidate.key === key);
  if (!entry || isExpired(entry, now)) return;
  entry.seen = seen;
  entry.touchedAt = now;
  writeIndex(store, INDEX_KEY, entries);
}

/** Forgets what an account left on the device. */
function removeAccount(userId: string): void {
  const store = userId ? getStore() : null;
  if (!store) return;
  const entries = readEntries(store);
  for (const entry of entries) {
    if (entry.userId === userId) removeKey(store, entry.key);
  }
  writeIndex(
    store,
    INDEX_KEY,
    entries.filter((entry) => entry.userId !== userId),
  );
}

function clear(): void {
  const store = getStore();
  if (!store) return;
  attempt(() => {
    store.clearAll();
    store.trim();
  }, undefined);
}

/**
 * Messages as they were last read, so that they open without the service. Every call is synchronous and none
 * throws: without storage there is simply nothing to open.
 */
export const messageBodyCache = { put, get, hydrate, setSeen, removeAccount, clear };

import type { FullMessage } from '@/mail/records';
import { isIntact } from '@/mail/records/readers';
import { readMessage } from '@/mail/records/readMail';
import { attempt, type CacheEntry, createDeviceCache, keepWithin } from '@/platform/deviceCache';
import { isCacheableMessage } from './messageBody';

const isStoredMessage = isIntact(readMessage);

const RECORD_PREFIX = 'message-body-cache-v3:';
const getKey = (userId: string, mailbox: string, id: number | string) =>
  `${RECORD_PREFIX}${userId}:${mailbox}:${id}`;

const BOUNDS = { entries: 50, bytes: 8 * 1024 * 1024, ageMs: 14 * 24 * 60 * 60 * 1000 };
const MAX_RECORD_BYTES = 512 * 1024;
/** Reading a message moves it to the front at most this often, so that opening mail rarely writes. */
const TOUCH_INTERVAL_MS = 5 * 60 * 1000;
/** The cache stores each loaded message, but not the same content again within this time. */
const DUPLICATE_WINDOW_MS = 60_000;

export interface BodyCacheIndexEntry extends CacheEntry {
  mailbox: string;
  messageId: number;
  thread?: string;
  date: string;
  /** Two bytes for each UTF-16 unit of the stored text. */
  size: number;
  /** Replaces the read mark in the stored record. It follows the list, so that the record needn't be written again. */
  seen?: boolean;
}

const bodies = createDeviceCache<BodyCacheIndexEntry>({
  name: 'message-body-cache-storage',
  indexKey: 'message-body-cache-index-v3',
  recordPrefix: RECORD_PREFIX,
  bounds: BOUNDS,
  formerKeys: ['message-body-cache-v1', 'message-body-cache-v2'],
});

export const pruneIndex = (entries: readonly BodyCacheIndexEntry[], now: number = Date.now()) =>
  keepWithin(entries, BOUNDS, now);

function toMessage(message: unknown, entry: BodyCacheIndexEntry): FullMessage | null {
  if (!isStoredMessage(message) || !isCacheableMessage(message)) return null;
  if (message.mailbox !== entry.mailbox || message.id !== entry.messageId) return null;
  return { ...message, seen: entry.seen };
}

function put(userId: string | null | undefined, message: FullMessage): void {
  if (!userId || !isCacheableMessage(message)) return;
  const attachments = (message.attachments ?? []).map(({ content: _, ...attachment }) => attachment);
  const text = attempt(() => JSON.stringify({ ...message, attachments }), null);
  if (text === null) return;
  const size = text.length * 2;
  if (size > MAX_RECORD_BYTES) return;

  const { mailbox, id, thread, date, seen } = message;
  const key = getKey(userId, mailbox, id);
  const known = bodies.find(key);
  const isRepeated =
    known?.size === size && known.seen === seen && Date.now() - known.savedAt < DUPLICATE_WINDOW_MS;
  if (!isRepeated) bodies.put({ key, userId, mailbox, messageId: id, thread, date, size, seen }, text);
}

function find(userId: string | null | undefined, mailbox: string, id: number | string) {
  return userId && mailbox && id ? bodies.find(getKey(userId, mailbox, id)) : undefined;
}

function get(userId: string | null | undefined, mailbox: string, id: number | string): FullMessage | null {
  const entry = find(userId, mailbox, id);
  const message = entry ? bodies.read(entry, toMessage) : null;
  if (entry && message && Date.now() - entry.touchedAt > TOUCH_INTERVAL_MS) bodies.touch(entry);
  return message;
}

/** All stored messages of the account, the last used first. */
function hydrate(userId: string | null | undefined): FullMessage[] {
  return userId ? bodies.readAll(userId, toMessage) : [];
}

/** The stored messages of the thread that are older than this one, the newest first. */
function getEarlier(
  userId: string | null | undefined,
  { thread, date }: Pick<FullMessage, 'thread' | 'date'>,
  most: number,
): FullMessage[] {
  if (!userId || !thread) return [];
  return bodies
    .list()
    .filter((entry) => entry.userId === userId && entry.thread === thread && entry.date < date)
    .sort((a, b) => (a.date < b.date ? 1 : -1))
    .slice(0, most)
    .flatMap((entry) => bodies.read(entry, toMessage) ?? []);
}

function setSeen(
  userId: string | null | undefined,
  mailbox: string,
  id: number | string,
  seen: boolean,
): void {
  const entry = find(userId, mailbox, id);
  if (entry) bodies.touch(entry, { seen });
}

/** Removes a message that has been moved or deleted. */
function remove(userId: string | null | undefined, mailbox: string, id: number | string): void {
  const entry = find(userId, mailbox, id);
  if (entry) bodies.remove(entry);
}

/**
 * Stores messages as they were last loaded, so that they open without the service. All calls are synchronous and don't
 * throw. Without storage the cache is empty.
 */
export const messageBodyCache = {
  put,
  get,
  hydrate,
  getEarlier,
  setSeen,
  remove,
  removeAccount: bodies.removeAccount,
  clear: bodies.clear,
};

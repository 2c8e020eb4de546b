/*
 * Keeps first list pages and folder lists per user in a key-value store on the device. Each page
 * has its own key, and an index holds its user, folder, query and times; pages are found and
 * removed only through that index, so both must change together. A user's folder list has a key of
 * its own outside the index. One more key names the user whose data was saved last.
 */
import type { MailboxRecord } from '@/mail/folders/types';
import {
  attempt,
  openOnFirstUse,
  readIndex,
  readJson,
  removeKey,
  removeStrays,
  writeIndex,
  writeJson,
} from '@/platform/deviceCache';
import type { MailboxMessagesPage } from './types';

const INDEX_KEY = 'folder-pages-index-v1';
const LAST_USER_KEY = 'folder-cold-start-last-user-id-v1';
const PAGE_PREFIX = 'folder-page-v1:';
const getPageKey = (userId: string, mailbox: string, params: string) =>
  `${PAGE_PREFIX}${userId}:${mailbox}:${params}`;
const getMailboxesKey = (userId: string) => `folder-mailboxes-v1:${userId}`;

/** Over all accounts together. */
const MAX_PAGES = 12;
const MAX_ROWS = 80;
const MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000;

interface ColdStartIndexEntry {
  key: string;
  userId: string;
  mailbox: string;
  params: string;
  savedAt: number;
  touchedAt: number;
}

/** A folder's first page as the service last returned it. */
export interface ColdStartPage {
  mailbox: string;
  /** The list query that it answered. */
  params: string;
  data: MailboxMessagesPage;
}

/**
 * A page is written before its index entry, so a stop in between leaves a page that the index
 * doesn't name.
 */
const getStore = openOnFirstUse('folder-cold-start-cache', (store) => {
  removeStrays(store, PAGE_PREFIX, readIndex(store, INDEX_KEY));
});

const isExpired = ({ savedAt }: { savedAt: number }, now: number) => now - savedAt > MAX_AGE_MS;

/**
 * Looks only at `results`; the rows themselves are not checked.
 */
const isPage = (value: unknown): value is MailboxMessagesPage =>
  Array.isArray((value as MailboxMessagesPage | null | undefined)?.results);

function putPage(userId: string, mailbox: string, params: string, page: MailboxMessagesPage): void {
  // A query with a cursor continues a list, and only first pages belong here.
  if (!userId || !mailbox || params.includes('cursor=')) return;
  // A page of 81 rows is refused whole, not cut, and an earlier copy under the same key stays.
  if (!isPage(page) || page.results.length > MAX_ROWS) return;
  const store = getStore();
  if (!store) return;

  const now = Date.now();
  const key = getPageKey(userId, mailbox, params);
  // The page goes first, so that the index gains no entry for a page that couldn't be written.
  if (!writeJson(store, key, page)) return;

  const entry: ColdStartIndexEntry = { key, userId, mailbox, params, savedAt: now, touchedAt: now };
  // Saving the same folder and query again replaces the entry, so a key stands in the index once.
  const others = readIndex<ColdStartIndexEntry>(store, INDEX_KEY).filter((other) => other.key !== key);
  const candidates = [entry, ...others];
  const kept = candidates
    .filter((candidate) => !isExpired(candidate, now))
    .sort((a, b) => b.touchedAt - a.touchedAt)
    .slice(0, MAX_PAGES);
  // What leaves the index must leave the store too, or it would take up room with nothing pointing
  // to it. With 13 fresh candidates, the one with the oldest `touchedAt` goes.
  for (const candidate of candidates) {
    if (!kept.includes(candidate)) removeKey(store, candidate.key);
  }
  writeIndex(store, INDEX_KEY, kept);
  attempt(() => store.set(LAST_USER_KEY, userId), undefined);
}

/** The account's pages, newest first. Damaged and expired ones go on the way. */
function getPages(userId: string): ColdStartPage[] {
  const store = getStore();
  if (!userId || !store) return [];

  const now = Date.now();
  const pages: ColdStartPage[] = [];
  const index = readIndex<ColdStartIndexEntry>(store, INDEX_KEY);
  const kept = index.filter((entry) => {
    // Entries of other accounts stay without a look at their age or page.
    if (entry.userId !== userId) return true;
    const data = isExpired(entry, now) ? undefined : readJson(store, entry.key);
    // An expired entry gives undefined, which is no page, so it leaves by the same way as a
    // damaged one.
    if (isPage(data)) {
      pages.push({ mailbox: entry.mailbox, params: entry.params, data });
      return true;
    }
    removeKey(store, entry.key);
    return false;
  });
  if (kept.length < index.length) writeIndex(store, INDEX_KEY, kept);
  return pages;
}

function putMailboxes(userId: string, mailboxes: MailboxRecord[]): void {
  const store = getStore();
  // An empty list is not saved, so the folders stored before remain.
  if (!userId || !mailboxes?.length || !store) return;
  if (!writeJson(store, getMailboxesKey(userId), { savedAt: Date.now(), mailboxes })) return;
  attempt(() => store.set(LAST_USER_KEY, userId), undefined);
}

function getMailboxes(userId: string): MailboxRecord[] | null {
  const store = getStore();
  if (!userId || !store) return null;
  const key = getMailboxesKey(userId);
  const record = readJson(store, key) as { savedAt: number; mailboxes: MailboxRecord[] } | null | undefined;
  // A missing or damaged record gives null.
  if (!Array.isArray(record?.mailboxes)) return null;
  if (!isExpired(record, Date.now())) return record.mailboxes;
  removeKey(store, key);
  return null;
}

/** Whose folders to show before the account is known. */
function getLastUserId(): string | null {
  const store = getStore();
  // A missing store, a failed read and an empty text all end as null.
  return (store && attempt(() => store.getString(LAST_USER_KEY), undefined)) || null;
}

/** Forgets what an account left on the device. */
function removeAccount(userId: string): void {
  const store = getStore();
  if (!userId || !store) return;
  const index = readIndex<ColdStartIndexEntry>(store, INDEX_KEY);
  const kept = index.filter((entry) => entry.userId !== userId);
  for (const entry of index) {
    if (entry.userId === userId) removeKey(store, entry.key);
  }
  writeIndex(store, INDEX_KEY, kept);
  removeKey(store, getMailboxesKey(userId));
  // Another account may have saved last; its mark must survive.
  if (getLastUserId() === userId) removeKey(store, LAST_USER_KEY);
}

function clear(): void {
  const store = getStore();
  // Empties the whole store: pages, index, folder lists and last user, for all accounts.
  if (store) attempt(() => store.clearAll(), undefined);
}

/**
 * Folders and first pages as they last were, so that a cold start shows mail before any answer. Every call is
 * synchronous and none throws: without storage there is simply nothing to show.
 */
export const folderColdStartCache = {
  putPage,
  getPages,
  putMailboxes,
  getMailboxes,
  getLastUserId,
  removeAccount,
  clear,
};

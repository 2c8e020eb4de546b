import type { MailboxMessagesPage } from '@/mail/records';
import { isIntact } from '@/mail/records/readers';
import { readPage } from '@/mail/records/readMail';
import {
  attempt,
  type CacheEntry,
  createDeviceCache,
  readJson,
  removeKey,
  writeJson,
} from '@/platform/deviceCache';
import { readFolders } from './readFolders';
import type { MailboxRecord } from './types';

const isStoredPage = isIntact(readPage);
const areStoredFolders = isIntact(readFolders);

const LAST_USER_KEY = 'folder-cold-start-last-user-id-v1';
const PAGE_PREFIX = 'folder-page-v1:';
const getMailboxesKey = (userId: string) => `folder-mailboxes-v1:${userId}`;

const MAX_ROWS = 80;
const MAX_AGE_MS = 7 * 24 * 60 * 60 * 1000;

/** A folder's first page as the service last returned it. */
export interface ColdStartPage {
  mailbox: string;
  /** The list query that it answered. */
  params: string;
  data: MailboxMessagesPage;
}

const pages = createDeviceCache<CacheEntry & Omit<ColdStartPage, 'data'>>({
  name: 'folder-cold-start-cache',
  indexKey: 'folder-pages-index-v1',
  recordPrefix: PAGE_PREFIX,
  bounds: { entries: 12, ageMs: MAX_AGE_MS },
  onAccountRemoved: (store, userId) => {
    removeKey(store, getMailboxesKey(userId));
    if (getLastUserId() === userId) removeKey(store, LAST_USER_KEY);
  },
});

function putPage(userId: string, mailbox: string, params: string, page: MailboxMessagesPage): void {
  if (!userId || !mailbox || params.includes('cursor=')) return;
  if (!isStoredPage(page) || page.results.length > MAX_ROWS) return;
  const key = `${PAGE_PREFIX}${userId}:${mailbox}:${params}`;
  if (pages.put({ key, userId, mailbox, params }, JSON.stringify(page))) setLastUserId(userId);
}

/** The account's pages, newest first. */
function getPages(
  userId: string,
  isWanted?: (page: Omit<ColdStartPage, 'data'>) => boolean,
): ColdStartPage[] {
  return pages.readAll(
    userId,
    (data, { mailbox, params }) => (isStoredPage(data) ? { mailbox, params, data } : null),
    isWanted,
  );
}

function putMailboxes(userId: string, mailboxes: MailboxRecord[]): void {
  const store = pages.open();
  if (!userId || !mailboxes?.length || !store) return;
  if (writeJson(store, getMailboxesKey(userId), { savedAt: Date.now(), mailboxes })) setLastUserId(userId);
}

function getMailboxes(userId: string): MailboxRecord[] | null {
  const store = pages.open();
  if (!userId || !store) return null;
  const key = getMailboxesKey(userId);
  const record = readJson(store, key) as { savedAt: number; mailboxes: unknown } | null | undefined;
  if (!record) return null;
  const { savedAt, mailboxes } = record;
  if (Date.now() - savedAt <= MAX_AGE_MS && areStoredFolders(mailboxes)) return mailboxes;
  removeKey(store, key);
  return null;
}

function setLastUserId(userId: string): void {
  attempt(() => pages.open()?.set(LAST_USER_KEY, userId), undefined);
}

/** Whose folders to show before the account is known. */
function getLastUserId(): string | null {
  return attempt(() => pages.open()?.getString(LAST_USER_KEY), undefined) || null;
}

/**
 * Keeps folders and their first pages on the device, so that a start shows mail before the service answers. All calls
 * are synchronous and don't throw; without storage the cache is empty.
 */
export const folderColdStartCache = {
  putPage,
  getPages,
  putMailboxes,
  getMailboxes,
  getLastUserId,
  removeAccount: pages.removeAccount,
  clear: pages.clear,
};

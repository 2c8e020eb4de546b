import type { FullMessage, MailboxMessagesPage, MessageRow } from '@/mail/records';
import type { StoreState } from '@/store/state';

/**
 * Finds mail in the request cache. It holds the same message in lists, in its thread and as an open message, and keeps
 * recently closed ones. `changeCachedMail` changes them all.
 */

export interface ListRequest {
  mailbox: string;
  /** The list query with its "?"; the empty text asks for the first page of everything. */
  params?: string;
}

export interface CachedList {
  endpointName: 'getMessages' | 'getMailboxMessagesPage';
  originalArgs: ListRequest;
  data: MailboxMessagesPage;
}

interface CachedThread {
  endpointName: 'getThreads';
  originalArgs: { threadId: string };
  data: { results: MessageRow[] };
}

interface CachedMessage {
  endpointName: 'getMessage';
  originalArgs: { mailbox: string; id: number };
  data: FullMessage;
}

export type CachedMail = CachedList | CachedThread | CachedMessage;

type Caches = Pick<StoreState, 'messageApi'>;

const ENDPOINTS: ReadonlySet<string | undefined> = new Set<CachedMail['endpointName']>([
  'getMessages',
  'getMailboxMessagesPage',
  'getThreads',
  'getMessage',
]);

export const getCachedMail = (state: Caches): CachedMail[] =>
  (Object.values(state.messageApi.queries) as CachedMail[]).filter(
    (entry) => ENDPOINTS.has(entry?.endpointName) && entry.data !== undefined,
  );

const isList = (entry: CachedMail): entry is CachedList =>
  entry.endpointName === 'getMessages' || entry.endpointName === 'getMailboxMessagesPage';

/** The lists of one folder, or of all. */
export const getCachedLists = (state: Caches, mailbox?: string): CachedList[] =>
  getCachedMail(state)
    .filter(isList)
    .filter(({ originalArgs }) => mailbox === undefined || originalArgs.mailbox === mailbox);

export const getCachedThreads = (state: Caches): CachedThread[] =>
  getCachedMail(state).filter((entry) => entry.endpointName === 'getThreads');

export const getCachedMessages = (state: Caches): FullMessage[] =>
  getCachedMail(state).flatMap((entry) => (entry.endpointName === 'getMessage' ? entry.data : []));

/** The rows of every cached list, thread and open message. */
export const getCachedRows = (state: Caches): (readonly MessageRow[])[] =>
  getCachedMail(state).map((entry) =>
    entry.endpointName === 'getMessage' ? [entry.data] : entry.data.results,
  );

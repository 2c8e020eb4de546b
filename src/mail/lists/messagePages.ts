import { type BaseQueryApi, copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { MESSAGE_URL } from '@/api/endpoints';
import { getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { ApiResult } from '@/api/pipeline/request';
import type { ApiError } from '@/api/types';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { MailboxMessagesPage, MessageRow } from '@/mail/records';
import { readPage } from '@/mail/records/readMail';
import { transformTemplateMessages } from '@/mail/systemMessages/systemMessages';
import type { StoreAccess, StoreState } from '@/store/state';
import { getCachedLists, type ListRequest } from './cachedMail';
import { followReading } from './listReadings';
import {
  appendMessagesPage,
  isSameList,
  MAX_MESSAGE_MOVE_FETCH_PAGES,
  NO_MESSAGES,
  replaceFirstPage,
  shouldFetchNextMessagesPage,
} from './messageList';
import { selectAllMailQuery } from './messageListSelectors';
import { beginListReading } from './wishes';

/** Rows that haven't changed keep their object from the known lists, so that React draws only the changed ones. */
function reuseKnownRows(page: MailboxMessagesPage, known: MailboxMessagesPage[]): MailboxMessagesPage {
  const wanted = new Set(page.results.map(({ id }) => id));
  const rows = new Map<number, MessageRow>();
  // Several cache entries often share one list.
  for (const results of new Set(known.map((list) => list.results))) {
    for (const row of results) if (wanted.has(row.id) && !rows.has(row.id)) rows.set(row.id, row);
  }
  const fresh = page.results.map((row) => copyWithStructuralSharing(rows.get(row.id), row));
  const same = known.find(({ results }) => isSameList(results, fresh));
  return copyWithStructuralSharing(same, { ...page, results: same?.results ?? fresh });
}

export interface PageRequest extends ListRequest {
  /** Reads further pages until there are this many rows. */
  wantedRows?: number;
  /** A failure of a later page is a failure of the whole request. */
  isWhole?: boolean;
  /** The folder's total when the list was last read. Messages that have arrived since are read in addition. */
  knownTotal?: number;
}

const UNREADABLE: ApiError = { status: 'CUSTOM_ERROR', error: 'The service sent no list of messages' };

type Send = (path: string) => PromiseLike<ApiResult> | ApiResult;

/** Reads page after page. After a failure the pages read so far count, unless `isWhole` is set. */
async function gatherPages(
  { mailbox, params = '', wantedRows = 0, knownTotal, isWhole }: PageRequest,
  { getState }: StoreAccess,
  send: Send,
): Promise<ApiResult> {
  const guard = guardAccount(getState);
  const path = MESSAGE_URL.GET_MESSAGES(mailbox) + params;
  const first = await send(path);
  if (first.error) return first;
  let gathered = readPage(first.data);
  if (!gathered) return { error: UNREADABLE, meta: first.meta };
  const hasScrolled = wantedRows > gathered.results.length;
  const arrived = hasScrolled ? Math.max(0, gathered.total - (knownTotal ?? gathered.total)) : 0;
  for (let pages = 1; pages < MAX_MESSAGE_MOVE_FETCH_PAGES; pages += 1) {
    if (!shouldFetchNextMessagesPage(gathered, wantedRows + arrived) || !guard.isCurrent()) break;
    const next = await send(`${path}${params ? '&' : '?'}cursor=${gathered.nextCursor}`);
    if (next.error && isWhole) return next;
    const page = next.error ? undefined : readPage(next.data);
    if (!page) break;
    gathered = appendMessagesPage(gathered, page);
  }
  return { data: gathered, meta: first.meta };
}

/** Reads part of a folder's list, for all endpoints that do. */
export async function requestMessagesPage(
  request: PageRequest,
  api: BaseQueryApi,
  _options: unknown,
  send: Send,
) {
  const { mailbox } = request;
  const store = getStoreAccess(api);
  const showWishes = beginListReading(store);
  const { data, error, meta } = await followReading(mailbox, gatherPages(request, store, send));
  const page = (data ?? NO_MESSAGES) as MailboxMessagesPage;
  const results = showWishes(transformTemplateMessages(page.results));
  if (error) return { error, meta };
  const state = store.getState();
  const known = getCachedLists(state, mailbox).map((entry) => entry.data);
  if (state.message.dataMailboxId === mailbox) known.unshift(state.message.data);
  const total = page.total - (page.results.length - results.length);
  return { data: reuseKnownRows({ ...page, total, results }, known), meta };
}

/** Reads a list again as far as it was scrolled, so that it keeps its place. */
export async function requestKnownList(
  request: ListRequest,
  api: BaseQueryApi,
  options: unknown,
  send: Send,
) {
  const { mailbox, params = '' } = request;
  const findKnown = () => {
    const lists = getCachedLists(getStoreAccess(api).getState(), mailbox);
    return lists.find(({ originalArgs }) => (originalArgs.params ?? '') === params)?.data;
  };
  const known = findKnown();
  const extent = { wantedRows: known?.results.length, knownTotal: known?.total };
  const answer = await requestMessagesPage({ ...request, ...extent }, api, options, send);
  const loaded = findKnown();
  const isShorter = loaded && answer.data && answer.data.results.length < loaded.results.length;
  return isShorter ? { ...answer, data: replaceFirstPage(loaded, answer.data) } : answer;
}

/** The next start shows each list from its top and needs no more rows. */
const KEPT_ROWS = 30;

/** Keeps a folder's first page for the next start: all of its mail, for the address chosen now. */
export function persistFolderPreview(
  state: StoreState,
  { mailbox, params = '' }: ListRequest,
  page: MailboxMessagesPage,
): void {
  const userId = userSelectors.getMailOwnerId(state);
  if (!userId || params !== selectAllMailQuery(state)) return;
  const isLong = page.results.length > KEPT_ROWS;
  // The cursor belongs to the end of the longer list.
  const beginning = { ...page, results: page.results.slice(0, KEPT_ROWS), nextCursor: undefined };
  folderColdStartCache.putPage(userId, mailbox, params, isLong ? beginning : page);
}

import { type BaseQueryApi, copyWithStructuralSharing } from '@reduxjs/toolkit/query';
import { MESSAGE_URL } from '@/api/endpoints';
import { getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { ApiResult } from '@/api/pipeline/request';
import type { StoreState } from '@/app/storeState';
import { folderColdStartCache } from '@/mail/store/folderColdStartCache';
import { isSameList } from '@/mail/store/messageList';
import { selectAllMailQuery } from '@/mail/store/messageListSelectors';
import { transformTemplateMessages } from '@/mail/store/templates/systemMessages';
import type { MailboxMessagesPage } from '@/mail/store/types';

export interface ListRequest {
  mailbox: string;
  /** The list query with its "?"; the empty text asks for the first page of everything. */
  params?: string;
}

export interface CachedList {
  endpointName: 'getMessages' | 'getMailboxMessagesPage';
  /** Keys the entry as a whole: one folder and query may have several entries. */
  originalArgs: ListRequest & { isValidating?: boolean };
  data: MailboxMessagesPage;
}

/** Every list that the request cache holds, of one folder or of all. */
export function getCachedLists(state: Pick<StoreState, 'messageApi'>, mailbox?: string): CachedList[] {
  return (Object.values(state.messageApi.queries) as CachedList[]).filter(
    (entry) =>
      (entry?.endpointName === 'getMessages' || entry?.endpointName === 'getMailboxMessagesPage') &&
      entry.data !== undefined &&
      (mailbox === undefined || entry.originalArgs.mailbox === mailbox),
  );
}

/** Whatever came back as it was keeps its object, so that only what changed is drawn again. */
function reuseKnownRows(page: MailboxMessagesPage, known: MailboxMessagesPage[]): MailboxMessagesPage {
  const rows = new Map(known.flatMap(({ results }) => results.map((row) => [row.id, row])));
  const fresh = page.results.map((row) => copyWithStructuralSharing(rows.get(row.id), row));
  const same = known.find(({ results }) => isSameList(results, fresh));
  return copyWithStructuralSharing(same, { ...page, results: same?.results ?? fresh });
}

/** One page of a folder's list, for every endpoint that reads one. */
export async function requestMessagesPage(
  { mailbox, params = '' }: ListRequest,
  api: BaseQueryApi,
  _options: unknown,
  request: (path: string) => PromiseLike<ApiResult> | ApiResult,
) {
  const { data, error, meta } = await request(MESSAGE_URL.GET_MESSAGES(mailbox) + params);
  if (error) return { error, meta };
  const state = getStoreAccess(api).getState();
  const known = getCachedLists(state, mailbox).map((entry) => entry.data);
  if (state.message.dataMailboxId === mailbox) known.unshift(state.message.data);
  const page = data as MailboxMessagesPage;
  const results = transformTemplateMessages(page.results);
  return { data: reuseKnownRows({ ...page, results }, known), meta };
}

/** Keeps a folder's first page for the next start: all of its mail, for the address chosen now. */
export function persistFolderPreview(
  state: StoreState,
  { mailbox, params = '' }: ListRequest,
  page: MailboxMessagesPage,
): void {
  const userId = state.user.activeUserId || state.user.data?.id;
  if (userId && params === selectAllMailQuery(state)) {
    folderColdStartCache.putPage(userId, mailbox, params, page);
  }
}

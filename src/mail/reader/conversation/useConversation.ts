import { skipToken } from '@reduxjs/toolkit/query';
import { useEffect, useMemo } from 'react';
import { ANEW } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { MessageRow } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { findMailboxByType } from '../../folders/folderModel';
import { messageApi } from '../../lists/messageApi';
import { useRetry } from '../../live/useRetry';
import { sortThreads, type ThreadSortOrder, type ThreadSplit } from './sortThreads';

export interface Conversation extends ThreadSplit<MessageRow> {
  hasOthers: boolean;
  /** There are others, and nobody knows yet which. */
  isPending: boolean;
  /** Where the open message lies, as far as its thread tells. */
  ownFolder: string | undefined;
}

const { initiate, useQueryState } = messageApi.endpoints.getThreads;

const NOTHING: MessageRow[] = [];
const ALONE: ThreadSplit<MessageRow> = { previous: NOTHING, next: NOTHING };

/** Also on its way to another folder, which the thread tells before the message itself does. */
const isOpenMessage = (row: MessageRow, message: MessageRow | undefined) =>
  row.id === message?.id && row.idate === message.idate;

/** Mail to oneself lies in two. */
function findOwnFolder(rows: readonly MessageRow[], message: MessageRow | undefined): string | undefined {
  const folders = rows.filter((row) => isOpenMessage(row, message)).map(({ mailbox }) => mailbox);
  return folders.find((folder) => folder === message?.mailbox) ?? folders[0];
}

/** The other messages of the open one's thread. Its row tells enough of the open one: nobody waits for its text. */
export function useConversation(
  message: MessageRow | undefined,
  { threadId, isThread }: ReaderRouteParams,
  order: ThreadSortOrder,
): Conversation {
  const draftsId = useAppSelector(({ mailbox }) => findMailboxByType(mailbox.data, 'drafts')?.id);
  const wanted = (isThread && threadId) || message?.thread;
  const { rows, isUnknown, ...outcome } = useQueryState(wanted ? { threadId: wanted } : skipToken, {
    selectFromResult: ({ data, error, isError, isSuccess }) => ({
      rows: data?.results ?? NOTHING,
      isUnknown: wanted !== undefined && !data && !error,
      isError: isError && isOutage(error as ApiError),
      isSuccess,
    }),
  });
  useThreadReading(wanted, isThread || (message?.threadSize ?? 1) > 1, outcome);
  return useMemo(() => {
    const isPending = isUnknown || (rows.length > 1 && !message);
    const others = rows.filter((row) => row.mailbox !== draftsId && !isOpenMessage(row, message));
    // Until the message is known, nobody can say which of the rows it is.
    const hasOthers = message !== undefined && others.length > 0;
    const split = hasOthers ? sortThreads(others, message, order) : ALONE;
    return { ...split, hasOthers, isPending, ownFolder: findOwnFolder(rows, message) };
  }, [rows, draftsId, message, order, isUnknown]);
}

/** Reads the thread anew, and again when that fails. Nobody waits for that of a letter which its list knows as a single one. */
function useThreadReading(
  threadId: string | undefined,
  hasOthers: boolean,
  outcome: { isError: boolean; isSuccess: boolean },
): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    if (!threadId) return;
    let stop = () => {};
    const read = () => {
      const options = { forceRefetch: true, subscriptionOptions: { refetchOnFocus: true } };
      stop = dispatch(initiate({ threadId }, options)).unsubscribe;
    };
    if (hasOthers) read();
    else stop = runWhenIdle(read);
    return () => stop();
  }, [dispatch, threadId, hasOthers]);
  useRetry({ ...outcome, refetch: () => threadId && dispatch(initiate({ threadId }, ANEW)) });
}

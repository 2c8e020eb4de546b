import { skipToken } from '@reduxjs/toolkit/query';
import { useEffect, useMemo } from 'react';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { messageApi } from '@/mail/lists/messageApi';
import { useRetry } from '@/mail/live/useRetry';
import type { MessageRow } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { sortThreads, type ThreadSortOrder, type ThreadSplit } from './sortThreads';

export interface Conversation extends ThreadSplit<MessageRow> {
  hasOthers: boolean;
  /** The thread is still being loaded. */
  isPending: boolean;
  /** The open message as the thread names it, perhaps in another folder; undefined while it isn't named. */
  own: MessageRow | undefined;
}

const { initiate, useQueryState } = messageApi.endpoints.getThreads;

const NOTHING: MessageRow[] = [];
const ALONE: ThreadSplit<MessageRow> = { previous: NOTHING, next: NOTHING };

/** Compares without the folder: after a move, the thread names the new folder before the message itself does. */
const isOpenMessage = (row: MessageRow, message: MessageRow | undefined) =>
  row.id === message?.id && row.idate === message.idate;

/** A message that the user sent to himself lies in two folders: that of the open message comes first. */
function findOwn(rows: readonly MessageRow[], message: MessageRow | undefined): MessageRow | undefined {
  const copies = rows.filter((row) => isOpenMessage(row, message));
  return copies.find(({ mailbox }) => mailbox === message?.mailbox) ?? copies[0];
}

/**
 * Loads the thread of the open message. The message's row in a list is enough for that: it doesn't wait for the text.
 */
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
    // Until the open message is known, its own row can't be told from the others.
    const hasOthers = message !== undefined && others.length > 0;
    const split = hasOthers ? sortThreads(others, message, order) : ALONE;
    return { ...split, hasOthers, isPending, own: findOwn(rows, message) };
  }, [rows, draftsId, message, order, isUnknown]);
}

/**
 * Loads the thread, and again after an outage. For a message that its list shows as a single one, this waits until the
 * device is idle.
 */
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
  useRetry({ ...outcome, refetch: () => threadId && dispatch(initiate({ threadId }, ASK_SERVICE)) });
}

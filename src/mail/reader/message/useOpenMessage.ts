import { createSelector } from '@reduxjs/toolkit';
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { shallowEqual } from 'react-redux';
import { analytics } from '@/analytics';
import type { ApiError } from '@/api/types';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { hasRenderableMessageBody } from '@/mail/bodies/messageBody';
import { useMailChanges } from '@/mail/changes/useMailChanges';
import { messageApi, useGetMessageQuery } from '@/mail/lists/messageApi';
import { isSameMessage } from '@/mail/lists/messageList';
import { useRetry } from '@/mail/live/useRetry';
import type { FullMessage, MessageRow } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { buildEmailDetailsFromMessage, readEnvelope } from './displayRecord';
import { explainFailure } from './loadFailure';
import { useFullBody } from './useFullBody';
import { useSeal } from './useSeal';

interface MessageResult {
  data?: FullMessage;
  error?: unknown;
  isError: boolean;
  isSuccess: boolean;
  isFetching: boolean;
}

/** For this time the cached message is shown without a new request. */
const FRESH_SECONDS = 600;

/**
 * While a complete message is requested again, `isFetching` stays false: otherwise each request would render the screen
 * twice.
 */
const pickShown = ({ data, error, isError, isSuccess, isFetching }: MessageResult) => ({
  data,
  error,
  isError,
  isSuccess,
  isFetching: isFetching && !(data && hasRenderableMessageBody(data)),
});

/** Searches the lists only when they have changed, because they may hold thousands of rows. */
const createRowSelector = (opened: Pick<MessageRow, 'mailbox' | 'id'>) =>
  createSelector(
    ({ message }: StoreState) => message.data.results,
    ({ message }: StoreState) => message.searchResults,
    (...lists) => {
      for (const rows of lists) {
        const row = rows.find((listed) => isSameMessage(listed, opened));
        if (row) return row;
      }
      return undefined;
    },
  );

/** The message's row in a list. It is kept when the row leaves the list. */
function useListedRow(mailbox: string, id: number): MessageRow | undefined {
  const row = useAppSelector(useMemo(() => createRowSelector({ mailbox, id }), [mailbox, id]));
  const [known, setKnown] = useState(row);
  if (row && row !== known) setKnown(row);
  return row ?? known;
}

const withoutMarks = (message: FullMessage | undefined) =>
  message && {
    ...message,
    seen: true,
    flagged: false,
    draftReferences: undefined,
    draftReference: undefined,
  };

/**
 * Returns the same object when only the read mark, the star or the drafts of answers have changed. The text doesn't
 * depend on these.
 */
function useShownMessage(message: FullMessage | undefined): FullMessage | undefined {
  const [shown, setShown] = useState(message);
  if (shown === message || shallowEqual(withoutMarks(shown), withoutMarks(message))) return shown;
  setShown(message);
  return message;
}

/** The message that the screen was opened for. The screen's component needs a key of the message. */
export function useOpenMessage(params: ReaderRouteParams, leave: () => void) {
  const dispatch = useAppDispatch();
  const mail = useMailChanges();
  const id = Number.parseInt(params.emailId, 10);
  const [mailbox, setMailbox] = useState(params.mailboxId);
  const query = useGetMessageQuery(
    { mailbox, id },
    {
      skip: !mailbox || Number.isNaN(id),
      refetchOnMountOrArgChange: FRESH_SECONDS,
      selectFromResult: pickShown,
    },
  );
  const { data: message, isError, refetch } = query;
  const isConnected = useSyncExternalStore(onConnectivityChange, isOnline);
  const failure = explainFailure(query.error as ApiError | undefined, isConnected);
  // A message that was deleted while it was open is still in the cache.
  const loadFailure = message && !failure?.isGone ? null : failure;
  useRetry({ ...query, isError: isError && !message && !loadFailure?.isGone });
  const seal = useSeal(message, params, leave);
  useFullBody(message, query);
  const shown = useShownMessage(message);
  const details = useMemo(
    () => (shown ? buildEmailDetailsFromMessage(shown, seal.content) : null),
    [shown, seal.content],
  );

  /** The row shows the sender before the message is loaded, and is enough for most actions. */
  const row = useListedRow(mailbox, id);
  const known = message ?? row;
  const envelope = useMemo(() => details ?? (known ? readEnvelope(known) : null), [details, known]);

  /**
   * Keeps the message on screen after a move: its content is put into the cache under the new folder. `seen` is its read
   * mark there: a request that named the old folder has marked nothing.
   */
  const follow = useStableCallback((to: string, seen: boolean | undefined = message?.seen) => {
    if (!message) return;
    const value = { ...message, mailbox: to, seen };
    dispatch(
      messageApi.util.upsertQueryEntries([{ endpointName: 'getMessage', arg: { mailbox: to, id }, value }]),
    );
    setMailbox(to);
  });

  const isLoading = !loadFailure && (!message || seal.isOpening);
  /** A tapped notification opens its message behind the app lock, where the user can't read it yet. */
  const isLocked = useAppSelector(securitySelectors.isLockShown);
  /** The folder in which the message became read. That happens once, so that the user can mark it unread again. */
  const readIn = useRef<string>(undefined);
  useEffect(() => {
    if (!message || isLoading || isError || isLocked || seal.question || readIn.current === mailbox) return;
    if (message.seen) {
      readIn.current = mailbox;
      return;
    }
    // Marking as read updates all lists and counters. That waits until the text is on screen.
    return runWhenIdle(() => {
      readIn.current = mailbox;
      analytics.logEmailRead({ messageId: params.emailId, source: 'reader' });
      void mail.setSeen([message], true);
    });
  }, [message, isLoading, isError, isLocked, seal.question, mail, mailbox, params.emailId]);

  const threadSize = known?.threadSize ?? 1;
  return {
    mailbox,
    message,
    shown,
    known,
    envelope,
    details,
    threadSize,
    seal,
    isLoading,
    loadFailure,
    refetch,
    follow,
  };
}

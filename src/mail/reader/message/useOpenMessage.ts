import { createSelector } from '@reduxjs/toolkit';
import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { shallowEqual } from 'react-redux';
import { analytics } from '@/analytics';
import type { ApiError } from '@/api/types';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import type { FullMessage, MessageRow } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { isOnline, onConnectivityChange } from '@/platform/connectivity';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { hasRenderableMessageBody } from '../../bodies/messageBody';
import { useMailChanges } from '../../changes/useMailChanges';
import { messageApi, useGetMessageQuery } from '../../lists/messageApi';
import { isSameMessage } from '../../lists/messageList';
import { useRetry } from '../../live/useRetry';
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

/** So long an answer counts as fresh. */
const FRESH_SECONDS = 600;

/** A message that is there is asked for again before each answer to it: that changes nothing on its screen. */
const pickShown = ({ data, error, isError, isSuccess, isFetching }: MessageResult) => ({
  ...{ data, error, isError, isSuccess },
  isFetching: isFetching && !(data && hasRenderableMessageBody(data)),
});

/** Goes through the lists only when they change: they may hold thousands of rows. */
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

/** What the lists know of the message; still so when it has left them. */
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
 * Stays the same object while the message is only marked as read or starred, or an answer to it is stored: nothing of the
 * letter changes with that.
 */
function useLetter(message: FullMessage | undefined): FullMessage | undefined {
  const [letter, setLetter] = useState(message);
  if (letter === message || shallowEqual(withoutMarks(letter), withoutMarks(message))) return letter;
  setLetter(message);
  return message;
}

/** The message that the screen was opened for. Its component has a key of it: another message starts anew. */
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
  const loadFailure = message ? null : explainFailure(query.error as ApiError | undefined, isConnected);
  useRetry({ ...query, isError: isError && !message && !loadFailure?.isGone });
  const seal = useSeal(message, params, leave);
  useFullBody(message, query);
  const letter = useLetter(message);
  const details = useMemo(
    () => (letter ? buildEmailDetailsFromMessage(letter, seal.content) : null),
    [letter, seal.content],
  );

  /** Its row tells who wrote before the message itself is there, and is enough for most of what can be done with it. */
  const row = useListedRow(mailbox, id);
  const known = message ?? row;
  const envelope = useMemo(() => details ?? (known ? readEnvelope(known) : null), [details, known]);

  /** What was read of the message stays on screen when it goes to another folder, where the service knows it from now on. */
  const follow = useStableCallback((to: string) => {
    if (!message) return;
    const value = { ...message, mailbox: to };
    dispatch(
      messageApi.util.upsertQueryEntries([{ endpointName: 'getMessage', arg: { mailbox: to, id }, value }]),
    );
    setMailbox(to);
  });

  const isLoading = !loadFailure && (!message || seal.isOpening);
  /** A tapped notification opens its message behind the lock, where nobody reads it yet. */
  const isLocked = useAppSelector(securitySelectors.isLockShown);
  /** Once, so that a message which the user marks unread stays so. */
  const wasRead = useRef(false);
  useEffect(() => {
    if (!message || isLoading || isError || isLocked || seal.question || wasRead.current) return;
    if (message.seen) {
      wasRead.current = true;
      return;
    }
    // Every list and counter follows: they are not in sight, and the letter isn't yet.
    return runWhenIdle(() => {
      wasRead.current = true;
      analytics.logEmailRead({ messageId: params.emailId, source: 'reader' });
      void mail.setSeen([message], true);
    });
  }, [message, isLoading, isError, isLocked, seal.question, mail, params.emailId]);

  const threadSize = known?.threadSize ?? 1;
  return {
    mailbox,
    message,
    letter,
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

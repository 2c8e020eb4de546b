import { useEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { analytics } from '@/analytics';
import type { MessageRow } from '@/mail/records';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { useMailChanges } from '../../changes/useMailChanges';
import { messageApi, useGetMessageQuery } from '../../lists/messageApi';
import { isSameMessage } from '../../lists/messageList';
import { buildEmailDetailsFromMessage, readEnvelope } from './displayRecord';
import { useFullBody } from './useFullBody';
import { useSeal } from './useSeal';

/** So long an answer counts as fresh. */
const FRESH_SECONDS = 600;

const findRow = ({ message }: StoreState, opened: Pick<MessageRow, 'mailbox' | 'id'>) =>
  [...message.data.results, ...message.searchResults].find((row) => isSameMessage(row, opened));

/** The message that the screen was opened for. Its component has a key of it: another message starts anew. */
export function useOpenMessage(params: ReaderRouteParams, leave: () => void) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const mail = useMailChanges();
  const id = Number.parseInt(params.emailId, 10);
  const [mailbox, setMailbox] = useState(params.mailboxId);
  const query = useGetMessageQuery(
    { mailbox, id },
    { skip: !mailbox || Number.isNaN(id), refetchOnMountOrArgChange: FRESH_SECONDS },
  );
  const { data: message, isError, refetch } = query;
  const seal = useSeal(message, params, leave);
  const isBodyAwaited = useFullBody(message, query);
  const details = useMemo(
    () => (message ? buildEmailDetailsFromMessage(message, seal.content) : null),
    [message, seal.content],
  );

  /** Its row tells who wrote before the message itself is there. */
  const [row] = useState(() => findRow(getState(), { mailbox, id }));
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

  const isLoading = query.isLoading || (!message && query.isFetching) || isBodyAwaited || seal.isOpening;
  /** Once, so that a message which the user marks unread stays so. */
  const wasRead = useRef(false);
  useEffect(() => {
    if (!message || isLoading || isError || seal.question || wasRead.current) return;
    wasRead.current = true;
    if (message.seen) return;
    analytics.logEmailRead({ messageId: params.emailId, source: 'reader' });
    void mail.setSeen([message], true);
  }, [message, isLoading, isError, seal.question, mail, params.emailId]);

  const retry = isError && !message ? refetch : undefined;
  const threadSize = known?.threadSize ?? 1;
  return { mailbox, message, envelope, details, threadSize, seal, isLoading, follow, retry };
}

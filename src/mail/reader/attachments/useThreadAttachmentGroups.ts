/*
 * Requests the thread's messages with attachments one at a time and builds the groups from what
 * the store holds. The loading effect only starts requests; their results come back through the
 * selector, and the last memo rebuilds the groups. `readings` keeps the subscriptions across runs
 * of that effect, so changed rows don't cause a second request for the same message.
 */
import { useEffect, useMemo, useRef } from 'react';
import { shallowEqual } from 'react-redux';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import { getMessageKey } from '@/mail/lists/messageList';
import { createRetries } from '@/mail/live/retries';
import type { MessageRow } from '@/mail/records';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import {
  buildAttachmentGroups,
  type CurrentAttachments,
  type KnownThreadMessage,
  type ThreadAttachmentGroup,
} from './attachmentGroups';

interface ThreadAttachments {
  /** Null while the open message isn't loaded. */
  current: CurrentAttachments | null;
  /** The other messages of the thread. */
  threads: readonly MessageRow[];
  enabled: boolean;
}

/**
 * The attachments of a whole thread. Messages with attachments are loaded one after another, again after an outage, and
 * stay in the cache while the screen is open.
 */
export function useThreadAttachmentGroups({
  current,
  threads,
  enabled,
}: ThreadAttachments): ThreadAttachmentGroup[] {
  const dispatch = useAppDispatch();
  const rows = useMemo(() => threads.filter(({ hasAttachments }) => hasAttachments), [threads]);
  // The selector makes a new array on each call. The shallow comparison keeps the old one while no
  // entry differs, which also keeps the groups from being rebuilt.
  const known = useAppSelector(
    (state) =>
      rows.map<KnownThreadMessage>(({ mailbox, id }) => {
        const { data, isError } = messageApi.endpoints.getMessage.select({ mailbox, id })(state);
        // Data wins over an error, so `'failed'` appears only for a message with nothing to show.
        return data ?? (isError ? 'failed' : undefined);
      }),
    shallowEqual,
  );

  const readings = useRef(new Map<string, { unsubscribe: () => void }>());
  useEffect(() => {
    const { current: started } = readings;
    return () => {
      for (const reading of started.values()) reading.unsubscribe();
      started.clear();
    };
  }, []);
  useEffect(() => {
    if (!enabled) return;
    let isWanted = true;
    const read = async () => {
      let isComplete = true;
      for (const { mailbox, id } of rows) {
        const key = getMessageKey(mailbox, id);
        if (!isWanted) return;
        if (readings.current.has(key)) continue;
        const reading = dispatch(messageApi.endpoints.getMessage.initiate({ mailbox, id }));
        // Recorded before the wait, so that a run started in the meantime skips this message.
        readings.current.set(key, reading);
        const { error } = await reading;
        // Any other error keeps its entry, so the message isn't requested again by a later run.
        if (!error || !isOutage(error as ApiError)) continue;
        isComplete = false;
        reading.unsubscribe();
        readings.current.delete(key);
      }
      if (!isComplete && isWanted) retries.schedule();
    };
    const retries = createRetries(() => void read());
    void read();
    return () => {
      isWanted = false;
      retries.stop();
    };
  }, [dispatch, enabled, rows]);

  return useMemo(() => buildAttachmentGroups(current, rows, known), [current, rows, known]);
}

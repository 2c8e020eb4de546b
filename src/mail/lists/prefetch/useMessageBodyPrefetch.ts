/*
 * Brings message bodies into the request cache ahead of time: stored ones at an idle moment, the
 * first rows of the list in the background, and one row through the returned callback. All three
 * do nothing without a user id or while `enabled` is false.
 */
import { useCallback, useEffect, useMemo } from 'react';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch } from '@/store/hooks';
import {
  hydrateMessageBodies,
  type PrefetchItem,
  pickInitialItems,
  prefetchMessage,
  startPrefetching,
  toMessageRequest,
} from './bodyPrefetch';

interface PrefetchOptions {
  emails: readonly PrefetchItem[];
  enabled: boolean;
  initialPrefetchLimit?: number;
  isDraftsFolder: boolean;
  prefetchConcurrency?: number;
  userId: string | null | undefined;
}

/**
 * Reads the first messages of a list before the user opens them, unread ones first. `prefetchMessageBody` reads one
 * message as soon as a finger touches its row.
 */
export function useMessageBodyPrefetch({
  emails,
  enabled,
  initialPrefetchLimit = 6,
  isDraftsFolder,
  prefetchConcurrency = 1,
  userId,
}: PrefetchOptions) {
  const dispatch = useAppDispatch();

  useEffect(() => {
    // The cancel function is the effect's cleanup: a change of account before the idle moment
    // keeps the former user's messages out of the cache.
    if (userId && enabled) return runWhenIdle(() => dispatch(hydrateMessageBodies(userId)));
  }, [dispatch, enabled, userId]);

  const prefetchMessageBody = useCallback(
    async (item: PrefetchItem | null | undefined) => {
      const request = enabled && userId ? toMessageRequest(item, isDraftsFolder) : null;
      if (request && userId) await dispatch(prefetchMessage(request, userId));
    },
    [dispatch, enabled, isDraftsFolder, userId],
  );

  // Without the memo each render would make a new array, and the effect below would start its
  // delay over.
  const initialItems = useMemo(
    () => pickInitialItems(emails, initialPrefetchLimit, isDraftsFolder),
    [emails, initialPrefetchLimit, isDraftsFolder],
  );
  useEffect(() => {
    if (!enabled || !userId || initialItems.length === 0) return;
    // The cleanup stops the old run; messages that already have a body are skipped by
    // `prefetchMessage` in the next.
    return startPrefetching(initialItems, prefetchConcurrency, prefetchMessageBody);
  }, [enabled, initialItems, prefetchConcurrency, prefetchMessageBody, userId]);

  return { prefetchMessageBody };
}

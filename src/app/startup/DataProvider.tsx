import { type ReactNode, useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { findStoredMailOwner } from '@/mail/lists/storedMailOwner';
import { useRetry } from '@/mail/live/useRetry';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/** After this time the application is shown even without an answer. */
const DATA_FALLBACK_MS = 3500;

interface DataProviderProps {
  children: ReactNode;
  onDataLoaded?: () => void;
}

/**
 * Loads the data that all mail screens need while a user is signed in. Calls `onDataLoaded` once, when there are
 * folders from the device's cache or the service, or after a limited wait.
 */
export function DataProvider({ children, onDataLoaded }: DataProviderProps) {
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const store = useStore<StoreState>();
  const report = useReportOnce(onDataLoaded);
  const options = { skip: !isAuthenticated, ...FRESH_AND_LIVE };
  const folders = mailboxApi.useGetMailboxesQuery({ mailbox: '' }, options);
  useRetry(aliasApi.useGetAliasesQuery(undefined, options));
  useRetry(blacklistApi.useGetSendersQuery(undefined, options));
  blacklistApi.useGetSendersCountQuery(undefined, {
    skip: !isAuthenticated,
    refetchOnMountOrArgChange: true,
  });

  useEffect(() => {
    if (!isAuthenticated || hasCachedFolders(store.getState())) {
      report();
      return;
    }
    const fallback = setTimeout(report, DATA_FALLBACK_MS);
    return () => clearTimeout(fallback);
  }, [isAuthenticated, report, store]);

  const hasAnswer = isAuthenticated && (folders.data?.results !== undefined || folders.isError);
  useEffect(() => {
    if (hasAnswer) report();
  }, [hasAnswer, report]);

  return children;
}

function hasCachedFolders(state: StoreState): boolean {
  const ownerId = findStoredMailOwner(state);
  return ownerId !== null && (folderColdStartCache.getMailboxes(ownerId)?.length ?? 0) > 0;
}

/** Returns a function that calls `callback` only the first time. */
function useReportOnce(callback: (() => void) | undefined): () => void {
  const isReported = useRef(false);
  return useStableCallback(() => {
    if (isReported.current) return;
    isReported.current = true;
    callback?.();
  });
}

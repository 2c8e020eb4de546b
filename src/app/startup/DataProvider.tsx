import { type ReactNode, useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { FRESH_AND_LIVE } from '@/api/anew';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { findStoredMailOwner } from '@/mail/lists/storedMailOwner';
import { useRetry } from '@/mail/live/useRetry';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/** With no answer by then the application shows itself as it is. */
const DATA_FALLBACK_MS = 3500;

interface DataProviderProps {
  children: ReactNode;
  onDataLoaded?: () => void;
}

/**
 * Loads what every mail screen needs while an account is signed in, and says once that there is something
 * to show: from the device's cache, from the service, or after waiting long enough.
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

/** Calls back the first time and never again. */
function useReportOnce(callback: (() => void) | undefined): () => void {
  const isReported = useRef(false);
  return useStableCallback(() => {
    if (isReported.current) return;
    isReported.current = true;
    callback?.();
  });
}

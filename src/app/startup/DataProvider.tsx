import { type ReactNode, useEffect, useRef } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/api/layers/aliasApi';
import { blacklistApi } from '@/api/layers/blacklistApi';
import { mailboxApi } from '@/api/layers/mailboxApi';
import { aliasActions } from '@/mail/store/aliasSlice';
import { folderColdStartCache } from '@/mail/store/folderColdStartCache';
import { findMailboxByType } from '@/mail/store/folderModel';
import { mailboxActions } from '@/mail/store/mailboxSlice';
import { messageActions } from '@/mail/store/messageSlice';
import type { AliasRecord, MailboxRecord } from '@/mail/store/types';
import { useStableCallback } from '@/ui/hooks';
import { useAppDispatch, useAppSelector } from '../storeHooks';

/** With no answer by then the application shows itself as it is. */
const DATA_FALLBACK_MS = 3500;

const freshAndLive = {
  refetchOnMountOrArgChange: true,
  refetchOnFocus: true,
  refetchOnReconnect: true,
} as const;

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
  const report = useReportOnce(onDataLoaded);
  const options = { skip: !isAuthenticated, ...freshAndLive };
  const folders = mailboxApi.useGetMailboxesQuery({ mailbox: '' }, options);
  const addresses = aliasApi.useGetAliasesQuery(undefined, options);
  blacklistApi.useGetSendersQuery(undefined, options);
  blacklistApi.useGetSendersCountQuery(undefined, {
    skip: !isAuthenticated,
    refetchOnMountOrArgChange: true,
  });

  useEffect(() => {
    if (!isAuthenticated || hasCachedFolders()) {
      report();
      return;
    }
    const fallback = setTimeout(report, DATA_FALLBACK_MS);
    return () => clearTimeout(fallback);
  }, [isAuthenticated, report]);

  const folderList = isAuthenticated ? folders.data?.results : undefined;
  useFirstFolderSelection(folderList);

  const hasAnswer = isAuthenticated && (folderList !== undefined || folders.isError);
  useEffect(() => {
    if (hasAnswer) report();
  }, [hasAnswer, report]);

  useKeepAddressList(isAuthenticated ? addresses.data?.results : undefined);

  return children;
}

function hasCachedFolders(): boolean {
  const lastUserId = folderColdStartCache.getLastUserId();
  return lastUserId !== null && (folderColdStartCache.getMailboxes(lastUserId)?.length ?? 0) > 0;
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

/** Makes sure once that a folder of the first list is selected; a selection that still stands is kept. */
function useFirstFolderSelection(folders: MailboxRecord[] | undefined): void {
  const dispatch = useAppDispatch();
  const selectedId = useAppSelector((state) => state.mailbox.selected?.id);
  const isSettled = useRef(false);
  useEffect(() => {
    if (isSettled.current || !folders?.length) return;
    if (folders.some((folder) => folder.id === selectedId)) {
      isSettled.current = true;
      return;
    }
    const inbox = findMailboxByType(folders, 'inbox');
    if (!inbox) return;
    dispatch(messageActions.setFilter('all'));
    dispatch(mailboxActions.setSelected(inbox));
    isSettled.current = true;
  }, [folders, selectedId, dispatch]);
}

/** Hide-my-email addresses included: lists that must not show them filter by their type. */
function useKeepAddressList(addresses: AliasRecord[] | undefined): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    if (addresses?.length) dispatch(aliasActions.setData(addresses));
  }, [addresses, dispatch]);
}

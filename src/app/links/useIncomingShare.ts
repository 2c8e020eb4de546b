import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { sanitizeFileName } from '@/attachments/fileNames';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { Paths } from '@/navigation/paths';
import { type IncomingFile, onIncomingShare } from '@/platform/incomingShares';
import type { StoreState } from '@/store/state';
import { openNewLetter } from './openNewLetter';
import { letIn, whenUsable } from './wayIn';

/** What another application calls a file is a label: of a path the last part, and of nothing a new name. */
const nameFile = (file: IncomingFile): IncomingFile => ({
  ...file,
  fileName: sanitizeFileName(file.fileName.split(/[\\/]/).at(-1) ?? ''),
});

/** Nothing is kept for somebody who signs in later: the files were meant for whoever was there. */
async function write(files: readonly IncomingFile[], getState: () => StoreState): Promise<void> {
  const state = getState();
  if (!userSelectors.isAuthenticated(state) || !securitySelectors.isSecuritySetupCompleted(state)) return;
  const account = guardAccount(getState);
  const isReady = whenUsable(getState, Paths.Composer);
  await letIn(isReady, () => openNewLetter(files.map(nameFile)), { account });
}

/** Files that another application shares, in a new letter. */
export function useIncomingShare(): void {
  const { getState } = useStore<StoreState>();
  useEffect(() => onIncomingShare((files) => void write(files, getState)), [getState]);
}

import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { sanitizeFileName } from '@/attachments/fileNames';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { Paths } from '@/navigation/paths';
import { type IncomingFile, onIncomingShare } from '@/platform/incomingShares';
import type { StoreState } from '@/store/state';
import { enterWhenReady, whenUsable } from './enteringApp';
import { openNewLetter } from './openNewLetter';

/** The name from another application may be a path or missing. Takes its last part, or makes a new name. */
const nameFile = (file: IncomingFile): IncomingFile => ({
  ...file,
  fileName: sanitizeFileName(file.fileName.split(/[\\/]/).at(-1) ?? ''),
});

/** Drops the files if no user is signed in or another account becomes active: they were meant for the present user. */
async function write(files: readonly IncomingFile[], getState: () => StoreState): Promise<void> {
  const state = getState();
  if (!userSelectors.isAuthenticated(state) || !securitySelectors.isSecuritySetupCompleted(state)) return;
  const account = guardAccount(getState);
  const isReady = whenUsable(getState, Paths.Composer);
  await enterWhenReady(isReady, () => openNewLetter(files.map(nameFile)), { account });
}

/** Opens a new letter with the files that another application shares. */
export function useIncomingShare(): void {
  const { getState } = useStore<StoreState>();
  useEffect(() => onIncomingShare((files) => void write(files, getState)), [getState]);
}

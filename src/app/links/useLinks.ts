import { StackActions } from '@react-navigation/native';
import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { sanitizeFileName } from '@/attachments/fileNames';
import { parseInvitationLink } from '@/auth/invitations/invitationLink';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { navigationRef, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { dispatchQuickAction, parseQuickActionUrl, type QuickAction } from '@/navigation/quickActions';
import { type IncomingFile, onIncomingShare } from '@/platform/incomingShares';
import { getInitialUrl, onUrl } from '@/platform/links';
import type { StoreState } from '@/store/state';
import { letIn, whenUsable } from './wayIn';

/** Until somebody has signed in or typed the PIN. */
const PATIENCE_MS = 300_000;

/** The phone may deliver the launching address twice. Whoever opens the same invitation later wants it again. */
const ECHO_MS = 5000;

/** Over whatever is on screen: a letter that is being written stays as it is below. */
const openNewLetter = (sharedFiles?: IncomingFile[]) =>
  navigationRef.dispatch(StackActions.push(Paths.Composer, { mode: 'new', sharedFiles }));

function isWritingNewLetter(): boolean {
  const { name, params } = navigationRef.getCurrentRoute() ?? {};
  return name === Paths.Composer && (params as ComposerRouteParams | undefined)?.mode === 'new';
}

const perform = (action: QuickAction, getState: () => StoreState): Promise<void> =>
  letIn(whenUsable(getState, Paths.Main, PATIENCE_MS), () => {
    if (action === 'compose') {
      if (!isWritingNewLetter()) openNewLetter();
      return;
    }
    navigationRef.navigate(Paths.Main);
    dispatchQuickAction('search');
  });

/** What another application calls a file is a label: of a path the last part, and of nothing a new name. */
const nameFile = ({ uri, fileName }: IncomingFile): IncomingFile => ({
  uri,
  fileName: sanitizeFileName(fileName.split(/[\\/]/).at(-1) ?? ''),
});

/** Nothing is kept for somebody who signs in later: the files were meant for whoever was there. */
async function write(files: readonly IncomingFile[], getState: () => StoreState): Promise<void> {
  const state = getState();
  if (!userSelectors.isAuthenticated(state) || !securitySelectors.isSecuritySetupCompleted(state)) return;
  const account = guardAccount(getState);
  const isReady = whenUsable(getState, Paths.Composer, PATIENCE_MS);
  await letIn(isReady, () => openNewLetter(files.map(nameFile)), { account });
}

/** The launching address and every later one. Returns the end of it. */
function watchUrls(hear: (url: string) => void): () => void {
  let isOver = false;
  getInitialUrl().then(
    (url) => url && !isOver && hear(url),
    () => {},
  );
  const stop = onUrl(hear);
  return () => {
    isOver = true;
    stop();
  };
}

/** What other applications and the phone's first page open in this one. */
export function useLinks(): void {
  const { getState } = useStore<StoreState>();
  useEffect(() => {
    const lastHeard = { url: '', at: 0 };
    return watchUrls(async (url) => {
      const action = parseQuickActionUrl(url);
      if (action) return perform(action, getState);
      const invitation = parseInvitationLink(url);
      const isEcho = url === lastHeard.url && Date.now() - lastHeard.at < ECHO_MS;
      if (!invitation || isEcho) return;
      Object.assign(lastHeard, { url, at: Date.now() });
      await letIn(waitForNavigationReady(Paths.SignIn), () =>
        navigationRef.navigate(Paths.SignIn, { invitation }),
      );
    });
  }, [getState]);

  useEffect(() => onIncomingShare((files) => void write(files, getState)), [getState]);
}

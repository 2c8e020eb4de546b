import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { parseInvitationLink } from '@/auth/invitationLink';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { canNavigateTo, navigationRef, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { dispatchQuickAction, parseQuickActionUrl, type QuickAction } from '@/navigation/quickActions';
import { type IncomingFile, onIncomingShare } from '@/platform/incomingShares';
import { getInitialUrl, onUrl } from '@/platform/links';
import type { StoreState } from '@/store/state';
import { whenUsable } from './whenUsable';

const QUICK_ACTION_PATIENCE_MS = 300_000;
const SHARE_PATIENCE_MS = 5000;

async function perform(action: QuickAction, getState: () => StoreState): Promise<void> {
  if (!(await whenUsable(getState, Paths.Main, QUICK_ACTION_PATIENCE_MS))) return;
  if (action === 'compose') {
    navigationRef.navigate(Paths.Composer, { mode: 'new' });
    return;
  }
  navigationRef.navigate(Paths.Main);
  dispatchQuickAction('search');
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
    const handled = new Set<string>();
    return watchUrls(async (url) => {
      const action = parseQuickActionUrl(url);
      if (action) return perform(action, getState);
      const invitation = handled.has(url) ? null : parseInvitationLink(url);
      if (!invitation) return;
      // The phone may deliver the launching address a second time.
      handled.add(url);
      if ((await waitForNavigationReady()) && canNavigateTo(Paths.SignIn)) {
        navigationRef.navigate(Paths.SignIn, { invitation });
      }
    });
  }, [getState]);

  useEffect(
    () =>
      onIncomingShare(async (files: readonly IncomingFile[]) => {
        const state = getState();
        const mayWrite =
          userSelectors.isAuthenticated(state) && securitySelectors.isSecuritySetupCompleted(state);
        if (!mayWrite || !(await whenUsable(getState, Paths.Composer, SHARE_PATIENCE_MS))) return;
        navigationRef.navigate(Paths.Composer, { mode: 'new', sharedFiles: [...files] });
      }),
    [getState],
  );
}

import { useEffect } from 'react';
import { parseInvitationLink } from '@/auth/invitations/invitationLink';
import { navigationRef, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getElapsed } from '@/platform/clock';
import { enterWhenReady } from './enteringApp';
import { watchUrls } from './watchUrls';

/**
 * The phone may deliver the URL that starts the application twice. After this time the same URL counts as a new tap.
 */
const ECHO_MS = 5000;

/** Opens the sign-in for a user who follows an invitation to an organisation. */
export function useInvitationDeepLinks(): void {
  useEffect(() => {
    const lastHeard = { url: '', at: 0 };
    return watchUrls(async (url) => {
      const invitation = parseInvitationLink(url);
      const isEcho = url === lastHeard.url && getElapsed(lastHeard.at, Date.now()) < ECHO_MS;
      if (!invitation || isEcho) return;
      Object.assign(lastHeard, { url, at: Date.now() });
      await enterWhenReady(waitForNavigationReady(Paths.SignIn), () =>
        navigationRef.navigate(Paths.SignIn, { invitation }),
      );
    });
  }, []);
}

import { useEffect } from 'react';
import { parseInvitationLink } from '@/auth/invitations/invitationLink';
import { navigationRef, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import { getElapsed } from '@/platform/clock';
import { watchUrls } from './watchUrls';
import { letIn } from './wayIn';

/** The phone may deliver the launching address twice. Whoever opens the same invitation later wants it again. */
const ECHO_MS = 5000;

/** Takes who was invited to an organisation to the sign-in. */
export function useInvitationDeepLinks(): void {
  useEffect(() => {
    const lastHeard = { url: '', at: 0 };
    return watchUrls(async (url) => {
      const invitation = parseInvitationLink(url);
      const isEcho = url === lastHeard.url && getElapsed(lastHeard.at, Date.now()) < ECHO_MS;
      if (!invitation || isEcho) return;
      Object.assign(lastHeard, { url, at: Date.now() });
      await letIn(waitForNavigationReady(Paths.SignIn), () =>
        navigationRef.navigate(Paths.SignIn, { invitation }),
      );
    });
  }, []);
}

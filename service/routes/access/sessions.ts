/*
 * Renews, lists and ends sessions, and issues the token that opens the event socket. Apart from
 * the refresh route, the handlers begin with signedIn, which yields the user and session they act
 * for. Refresh goes without it because an expired session has to be able to get this far.
 */
import type { App } from '../../http/app';
import { expectNoBody, list, readBody, text } from '../../http/schema';
import { messagesIn, systemFolder } from '../../mail/store';
import { endSession, forgetCookie, localSessions, refreshSession, signedIn } from '../../world/sessions';
import type { SocketTokens } from '../../world/socketTokens';
import { mainAddress } from '../../world/users';
import type { World } from '../../world/world';

export function addSessionRoutes(app: App, world: World, socketTokens: SocketTokens): void {
  app.post('/v1/auth/refresh', async (c) => {
    await expectNoBody(c);
    refreshSession(c, world);
    return c.json({ success: true });
  });

  app.get('/v1/auth/ws/token', (c) => {
    const { session } = signedIn(c, world);
    // The token is issued for this one session, which is how a socket can close when its session
    // ends.
    return c.json({ token: socketTokens.issue(session) });
  });

  app.get('/v1/auth/local-sessions', (c) => {
    signedIn(c, world);
    // One entry per account on this device. Unread counts cover the inbox alone, and subscription
    // is left out, not set to null, for accounts without plus.
    const sessions = localSessions(c, world).map(({ user }) => ({
      userId: user.id,
      fullName: user.name,
      mainAddress: mainAddress(user).address,
      isEnterprise: user.membership !== null,
      ...(user.plus && { subscription: 'plus' }),
      unreadMessagesCount: messagesIn(user, systemFolder(user, 'INBOX').id).filter(({ seen }) => !seen)
        .length,
    }));
    return c.json({ sessions });
  });

  app.get('/v1/auth/sessions', (c) => {
    const { user, session: current } = signedIn(c, world);
    // Expired sessions remain in the list; only ended ones are dropped.
    const sessions = [...world.sessions.values()]
      .filter((session) => session.userId === user.id && session.state !== 'ended')
      .map(({ id, lastActivity, location, userAgent, parsedDevice, mobileInfo }) => ({
        id,
        isCurrent: id === current.id,
        lastActivity,
        location,
        userAgent,
        parsedDevice,
        mobileInfo,
      }));
    return c.json({ sessions });
  });

  app.post('/v1/auth/logout', async (c) => {
    const { user, session: current } = signedIn(c, world);
    const { sessions } = await readBody(c, { sessions: list(text) });
    const ending = sessions.length > 0 ? sessions : [current.id];
    for (const id of ending) {
      const session = world.sessions.get(id);
      // Ids that are unknown or belong to another user are passed over, and the answer is still a
      // success.
      if (session?.userId === user.id) endSession(world, session);
    }
    // Checked after the loop, since the loop may have ended the current session. Ending only other
    // sessions leaves this device's cookie in place.
    if (current.state === 'ended') forgetCookie(c, user.id);
    return c.json({ success: true });
  });
}

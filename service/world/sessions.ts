/*
 * Links requests to accounts through session cookies, or through a bearer token for legacy
 * accounts. `startSession()` creates a session and sends its cookie, `signedIn()` guards routes,
 * and `refreshSession()` renews an expired session. A session is 'valid', 'expired' or 'ended',
 * and an ended one can't be renewed. Each account has its own cookie, so one device can hold
 * several accounts, and the `x-user-id` header selects among them.
 */
import type { Context } from 'hono';
import { deleteCookie, getCookie, setCookie } from 'hono/cookie';
import { refuse } from '../http/refusal';
import type { Session, User } from './types';
import { newToken, nextId, type World } from './world';

const LEGACY_BEARER = /^legacy-(.+)$/;
const COOKIE_LIFETIME_S = 30 * 24 * 60 * 60;

function cookieName(userId: string): string {
  return `sid_${userId}`;
}

/**
 * Each sending raises `cookieOrder`, which makes this account the default for requests that don't
 * name one. The order is the number after the underscore in the id from `nextId()`, so that id
 * must keep its form.
 */
function sendCookie(c: Context, world: World, session: Session): void {
  session.cookieOrder = Number(nextId(world, 'cookie').split('_')[1]);
  setCookie(c, cookieName(session.userId), session.cookie, {
    httpOnly: true,
    sameSite: 'Lax',
    path: '/',
    // Without `maxAge` a phone drops the cookie when the application restarts.
    maxAge: COOKIE_LIFETIME_S,
  });
}

function describeClient(c: Context): Pick<Session, 'userAgent' | 'parsedDevice' | 'mobileInfo'> {
  const header = (name: string) => c.req.header(name) ?? '';
  const app = header('x-client-app');
  return {
    userAgent: header('user-agent'),
    parsedDevice: header('x-client-device') || 'Unknown device',
    mobileInfo: app
      ? {
          app,
          appVersion: header('x-client-app-version'),
          device: header('x-client-device'),
          platform: header('x-client-platform'),
          osVersion: header('x-client-os-version'),
        }
      : null,
  };
}

/**
 * Stores the session without sending a cookie. Legacy sessions stay that way at first, with
 * `cookieOrder` 0.
 */
function createSession(c: Context, world: World, name: Pick<Session, 'id' | 'userId' | 'deviceId'>): Session {
  const session: Session = {
    ...name,
    cookie: newToken(),
    state: 'valid',
    cookieOrder: 0,
    lastActivity: new Date().toISOString(),
    location: { city: 'Oslo', capital: 'Oslo', country: 'Norway' },
    ...describeClient(c),
  };
  world.sessions.set(session.id, session);
  return session;
}

/** Signs a user in on a device, and ends the user's earlier session there. */
export function startSession(c: Context, world: World, user: User, deviceId: string): Session {
  // Must run before the new session is created, since the loop would otherwise end that one as
  // well.
  for (const session of world.sessions.values()) {
    if (session.userId === user.id && session.deviceId === deviceId) endSession(world, session);
  }
  const session = createSession(c, world, { id: nextId(world, 'session'), userId: user.id, deviceId });
  sendCookie(c, world, session);
  c.header('x-user-id', user.id);
  return session;
}

/**
 * The session stays in the map with its new state, so its cookie is still recognised and
 * `refreshSession()` can tell the client to drop it. The early return keeps the event socket from
 * being closed twice.
 */
export function endSession(world: World, session: Session): void {
  if (session.state === 'ended') return;
  session.state = 'ended';
  world.events.closeSession(session.id);
}

export function endSessionsOf(world: World, userId: string): void {
  for (const session of world.sessions.values()) {
    if (session.userId === userId) endSession(world, session);
  }
}

/**
 * The path must be the one that `sendCookie()` set, or the browser keeps the cookie.
 */
export function forgetCookie(c: Context, userId: string): void {
  deleteCookie(c, cookieName(userId), { path: '/' });
}

/** All sessions of the request's cookies, the latest cookie first. Includes ended ones. */
function sessionsOfCookies(c: Context, world: World): Session[] {
  const cookies = getCookie(c);
  return [...world.sessions.values()]
    .filter((session) => {
      const cookie = cookies[cookieName(session.userId)];
      // The former cookie counts too, for a request that was sent before the client got the
      // renewed one. The test for undefined matters: a session that was never renewed has no
      // former cookie, and without the test a request with no cookie would match it.
      return cookie === session.cookie || (cookie !== undefined && cookie === session.formerCookie);
    })
    .sort((a, b) => b.cookieOrder - a.cookieOrder);
}

/** An account from an older version has a bearer token instead of a cookie. Its first request starts its session. */
function legacySession(c: Context, world: World, userId: string): Session | undefined {
  const id = `legacy_${userId}`;
  const known = world.sessions.get(id);
  // A known session is returned in whatever state it has, so an ended legacy session isn't created
  // anew by the same bearer token.
  if (known || !world.users.has(userId)) return known;
  return createSession(c, world, { id, userId, deviceId: id });
}

export function bearerOf(c: Context): string | null {
  return /^Bearer (.+)$/.exec(c.req.header('authorization') ?? '')?.[1] ?? null;
}

function sessionOfBearer(c: Context, world: World, bearer: string): Session | undefined {
  const userId = LEGACY_BEARER.exec(bearer)?.[1];
  return userId ? legacySession(c, world, userId) : undefined;
}

function unauthorized(): never {
  refuse(401, 'Unauthorized');
}

/** The session of a request. It may have expired or ended. */
function findSession(c: Context, world: World): Session | undefined {
  const wanted = c.req.header('x-user-id');
  const bearer = bearerOf(c);
  if (bearer !== null) {
    const session = sessionOfBearer(c, world, bearer);
    // A request with a bearer token never falls back to its cookies. If the header names another
    // account, there is no session.
    return wanted && session?.userId !== wanted ? undefined : session;
  }
  const sessions = sessionsOfCookies(c, world);
  return wanted ? sessions.find((session) => session.userId === wanted) : sessions[0];
}

/** The session of a request that is also allowed without one. */
export function authorSession(c: Context, world: World): string | undefined {
  return findSession(c, world)?.id;
}

export interface SignedIn {
  user: User;
  session: Session;
}

/** Finds the session for a route that needs an account. The answer's header names the account. */
export function signedIn(c: Context, world: World): SignedIn {
  const session = findSession(c, world);
  // An expired session gets a 401 here as well, but `refreshSession()` can still renew it.
  if (session?.state !== 'valid') unauthorized();
  const user = world.users.get(session.userId);
  if (!user) unauthorized();
  session.lastActivity = new Date().toISOString();
  c.header('x-user-id', user.id);
  return { user, session };
}

export function refreshSession(c: Context, world: World): void {
  const session = findSession(c, world);
  if (!session || session.state === 'ended' || !world.users.has(session.userId)) {
    // Without a session the header's account id is used, so a cookie that matches nothing is
    // removed too.
    const userId = session?.userId ?? c.req.header('x-user-id');
    if (userId) forgetCookie(c, userId);
    unauthorized();
  }
  if (session.state === 'expired') {
    // Only an expired session gets a new cookie value. A valid one gets the same value again, with
    // a new lifetime and a higher `cookieOrder`. Just one former value is kept, so a second
    // renewal invalidates the first cookie.
    session.formerCookie = session.cookie;
    session.cookie = newToken();
  }
  session.state = 'valid';
  sendCookie(c, world, session);
  c.header('x-user-id', session.userId);
}

/** All accounts of the device that are signed in or can renew their session. */
export function localSessions(c: Context, world: World): SignedIn[] {
  const bearer = bearerOf(c);
  const legacy = bearer === null ? undefined : sessionOfBearer(c, world, bearer);
  const found = new Map<string, SignedIn>();
  for (const session of [...(legacy ? [legacy] : []), ...sessionsOfCookies(c, world)]) {
    const user = world.users.get(session.userId);
    // If an account has both a legacy and a cookie session, the later `set` replaces the session,
    // but the account keeps its first place in the list.
    if (user && session.state !== 'ended') found.set(user.id, { user, session });
  }
  return [...found.values()];
}

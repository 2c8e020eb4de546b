/*
 * Builds the Hono application that answers the requests of a service. createApp takes the shared
 * parts out of the service and hands them to the groups of routes. Hono runs matching handlers in
 * the order in which they were added, so the order of the calls is part of the behaviour: CORS,
 * traffic watching and cache headers come first, then the routes, then the catch-all for unknown
 * service paths, and last the optional browser build. A request that no handler answers ends in
 * notFound, and a thrown error ends in onError.
 */
import { resolve } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import type { Context } from 'hono';
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import type { App } from '../http/app';
import { Refusal } from '../http/refusal';
import { watchTraffic } from '../http/traffic';
import type { Service } from '../service';
import { addActivationRoutes } from './access/activation';
import { addIdentityRoutes } from './access/identity';
import { addRecoveryRoutes } from './access/recovery';
import { addSecondFactorRoutes } from './access/secondFactor';
import { addSessionRoutes } from './access/sessions';
import { addSignInRoutes } from './access/signIn';
import { addSignUpRoutes } from './access/signUp';
import { addAddressRoutes } from './account/addresses';
import { addAutoReplyRoutes } from './account/autoReply';
import { addBlockedSenderRoutes } from './account/blockedSenders';
import { addContactRoutes } from './account/contacts';
import { addProfileRoutes } from './account/profile';
import { addRecoveryEmailRoutes } from './account/recoveryEmail';
import { addSignatureRoutes } from './account/signatures';
import { addDevRoutes } from './dev/dev';
import { addAiRoutes } from './mail/ai';
import { addContentRoutes } from './mail/content';
import { addFolderRoutes } from './mail/folders';
import { addMessageRoutes } from './mail/messages';
import { addSendingRoutes } from './mail/sending';
import { addThreadRoutes } from './mail/threads';
import { addMemberFactorRoutes } from './organisation/memberFactors';
import { addMemberRoutes } from './organisation/members';
import { addWorkspaceRoutes } from './organisation/workspaces';

/**
 * A browser asks in a preflight request whether it may send such headers to another origin. A new
 * custom header of the client must be added here, or the browser blocks the call.
 */
const ALLOWED_HEADERS = [
  'accept',
  'content-type',
  'authorization',
  'x-user-id',
  'x-client-id',
  'x-context-token',
  'x-challenge-id',
  'x-challenge-type',
  'x-challenge-solution',
  'x-client-platform',
  'x-client-app',
  'x-client-app-version',
  'x-client-os-version',
  'x-client-device',
];

const LOOPBACK = /^https?:\/\/(?:127\.0\.0\.1|localhost|\[::1\])(?::\d+)?$/;
/**
 * The name must end at a slash or at the end of the path, so "/v1" and "/v1/mailboxes" match but
 * "/v1x" does not.
 */
const SERVICE_PATHS = /^\/(?:v1|identity|dev|content|captcha|socket\.io)(?:\/|$)/;

/**
 * These files have a hash of their content in their name. The browser may keep them, and their compiled code, for ever.
 */
function keepNamedByContent(path: string, c: Context): void {
  // 31536000 seconds are 365 days of 86400 seconds.
  if (path.includes('/_expo/static/')) c.header('cache-control', 'public, max-age=31536000, immutable');
}

function addBrowserBuild(app: App, webDir: string): void {
  const root = resolve(webDir);
  app.get('*', serveStatic({ root, onFound: keepNamedByContent }));
  // The fixed path makes this handler ignore the requested address. It is used only when the
  // client accepts HTML, so a missing script or picture gets a 404 and not a page.
  const index = serveStatic({ root, path: 'index.html' });
  // Every other address gets the application, which opens the right screen itself.
  app.get('*', (c, next) => (c.req.header('accept')?.includes('text/html') ? index(c, next) : next()));
}

export function createApp(service: Service, webDir?: string): App {
  const { world, gate, traffic, socketTokens, codes, activations, passwordResets } = service;
  const app: App = new Hono();

  app.use(
    cors({
      // The origin is echoed instead of "*", because browsers reject the wildcard for requests
      // with credentials. With null, no origin is allowed.
      origin: (origin) => (LOOPBACK.test(origin) ? origin : null),
      credentials: true,
      allowMethods: ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'],
      allowHeaders: ALLOWED_HEADERS,
      exposeHeaders: ['x-user-id', 'content-length'],
    }),
  );
  app.use(
    watchTraffic(traffic, (path, status) => {
      // The flag follows the latest answer of this path: a 204 clears it, a 500 sets it.
      if (path === '/identity/v1/collect') gate.lastCollectFailed = status < 200 || status >= 300;
    }),
  );
  app.use(async (c, next) => {
    // Set before next(), so that a route can still replace the value with its own.
    if (/^\/(?:v1|identity|dev)\//.test(c.req.path)) c.header('cache-control', 'no-store');
    await next();
  });

  // A request without an Origin header passes this check too; a page from a host other than
  // loopback does not.
  addDevRoutes(app, service, (origin) => !origin || LOOPBACK.test(origin));
  addIdentityRoutes(app, gate);
  addContentRoutes(app);
  addSignInRoutes(app, world, gate, activations);
  addSignUpRoutes(app, world, gate);
  addActivationRoutes(app, world, activations);
  addRecoveryRoutes(app, world, gate, codes, passwordResets);
  addSessionRoutes(app, world, socketTokens);
  addProfileRoutes(app, world);
  addSecondFactorRoutes(app, world, gate);
  addRecoveryEmailRoutes(app, world, codes);
  // Must come before the routes of folders: "messages" would match as a folder's id.
  addMessageRoutes(app, world);
  addFolderRoutes(app, world);
  addThreadRoutes(app, world);
  addSendingRoutes(app, world, gate);
  addAddressRoutes(app, world, gate);
  addContactRoutes(app, world);
  addSignatureRoutes(app, world);
  addAutoReplyRoutes(app, world);
  addBlockedSenderRoutes(app, world);

  addMemberRoutes(app, world, gate);
  addMemberFactorRoutes(app, world);
  addWorkspaceRoutes(app, world);
  addAiRoutes(app, world);

  // Must stay after the routes and before the browser build. Otherwise "/v1/nothing", opened in a
  // browser, would get index.html with status 200 instead of a 404.
  app.all('*', (c, next) => (SERVICE_PATHS.test(c.req.path) ? c.notFound() : next()));
  if (webDir) addBrowserBuild(app, webDir);

  app.notFound((c) => c.json({ error: 'Not found', message: 'Not found' }, 404));
  // Routes and their helpers can give up at any depth by throwing a Refusal, which carries its own
  // body and status. Other errors are logged, and the client sees no detail of them.
  app.onError((error, c) => {
    if (error instanceof Refusal) return c.json(error.body, error.status);
    console.error(error);
    return c.json({ error: 'Internal error', message: 'Internal error' }, 500);
  });
  return app;
}

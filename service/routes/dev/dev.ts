/*
 * Adds the `/dev` routes with which tests steer a running service: reset it, change its answers by
 * rules, send events, expire sessions, move the clock and look at its state. The routes work
 * directly on the service's `world`, `gate` and `traffic`, past the checks of the client's routes.
 * The origin check is added first, so that it runs before the routes that follow, among them those
 * of the two helpers called at the end.
 */
import type { App } from '../../http/app';
import { notFound, refuse } from '../../http/refusal';
import {
  anything,
  bool,
  expectNoBody,
  filledText,
  int,
  num,
  oneOf,
  optional,
  readBody,
} from '../../http/schema';
import { messagesIn } from '../../mail/store';
import { resetService, type Service } from '../../service';
import { endSession } from '../../world/sessions';
import type { User } from '../../world/types';
import { findByLogin, ownsAddress } from '../../world/users';
import { toProfile } from '../account/profile';
import { addDevMailRoutes } from './devMail';
import { addDevRecordRoutes } from './devRecords';

/** The controls for tests. They need no session, aren't logged, and accept only pages of this machine. */
export function addDevRoutes(app: App, service: Service, isOwnOrigin: (origin?: string) => boolean): void {
  // The routes keep these references for good, so a reset has to refill the same objects and must
  // not put new ones in their place.
  const { world, gate, traffic } = service;
  // A name is tried as a user id first and then as a login, so tests can use either.
  const getUser = (name: string): User =>
    world.users.get(name) ?? findByLogin(world, name) ?? notFound(`No user "${name}"`);

  app.use('/dev/*', async (c, next) => {
    // The header may be missing; `isOwnOrigin` then gets undefined and decides about that case
    // too.
    if (!isOwnOrigin(c.req.header('origin'))) refuse(403, 'Only pages of this machine may use the controls');
    await next();
  });

  app.post('/dev/reset', async (c) => {
    const { escrow } = await readBody(c, { escrow: optional(bool) });
    resetService(service, { escrow });
    return c.json({ success: true });
  });

  // Without `since` the number is 0.
  app.get('/dev/requests', (c) => c.json(traffic.log.since(Number(c.req.query('since') ?? 0))));

  app.post('/dev/rules', async (c) => {
    const wish = await readBody(c, {
      method: optional(filledText),
      path: optional(filledText),
      times: optional(int),
      delayMs: optional(num),
      status: optional(int),
      body: anything,
      headers: anything,
      drop: optional(bool),
      after: optional(bool),
      hold: optional(bool),
      open: optional(bool),
      noLength: optional(bool),
      bytesPerSecond: optional(int),
      cutAfter: optional(int),
    });
    // `headers` was read as `anything`, so the cast checks nothing: the caller has to send an
    // object of strings.
    const { id } = traffic.rules.add({
      ...wish,
      headers: wish.headers as Record<string, string> | undefined,
    });
    return c.json({ id });
  });

  app.delete('/dev/rules', async (c) => {
    await expectNoBody(c);
    traffic.rules.clear();
    return c.json({ success: true });
  });

  app.delete('/dev/rules/:id', (c) => {
    if (!traffic.rules.delete(c.req.param('id'))) notFound();
    return c.json({ success: true });
  });

  app.post('/dev/events', async (c) => {
    const { userId, name, payload } = await readBody(c, {
      userId: filledText,
      name: filledText,
      payload: anything,
    });
    const user = getUser(userId);
    // `disconnect` and `silence` are commands for the user's sockets and never go out as events.
    // Any other name is sent to the user with its payload.
    if (name === 'disconnect') world.events.dropUser(user.id);
    else if (name === 'silence') world.events.silenceUser(user.id);
    else world.events.send(user.id, name, payload);
    return c.json({ success: true });
  });

  app.get('/dev/codes', (c) => {
    const user = getUser(c.req.query('login') ?? '');
    return c.json(world.mailedCodes.get(user.id) ?? notFound('Nothing was mailed'));
  });

  app.post('/dev/sessions/expire', async (c) => {
    const body = await readBody(c, { userId: filledText, refresh: oneOf('ok', 'refused') });
    const user = getUser(body.userId);
    for (const session of world.sessions.values()) {
      // Ended sessions are skipped, as they would otherwise come back as merely `expired`.
      if (session.userId !== user.id || session.state === 'ended') continue;
      // `refused` ends the session for good, while `ok` only marks it as expired.
      if (body.refresh === 'refused') endSession(world, session);
      else session.state = 'expired';
    }
    return c.json({ success: true });
  });

  app.post('/dev/identity', async (c) => {
    const body = await readBody(c, {
      challenge: oneOf('none', 'pow', 'captcha'),
      difficulty: optional(num),
    });
    gate.challenge = body.challenge;
    // A missing difficulty sets 12 again and doesn't keep the value of an earlier call.
    gate.difficulty = body.difficulty ?? 12;
    return c.json({ success: true });
  });

  app.post('/dev/time', async (c) => {
    const { addMs } = await readBody(c, { addMs: int });
    // Tests use this in place of waiting: 61000, for example, gets past the cooldown of 60 seconds
    // between two mailed codes.
    world.clock.advance(addMs);
    return c.json({ success: true });
  });

  app.get('/dev/state', (c) => {
    const user = getUser(c.req.query('user') ?? '');
    const sessions = [...world.sessions.values()].filter((session) => session.userId === user.id);
    const queue = [...world.queue.values()].filter((submission) => submission.userId === user.id);
    // The outbox is shared by all users, so it is filtered by sender: a letter counts if the user
    // owns its `from` address.
    return c.json({
      profile: toProfile(world, user),
      folders: user.folders.map(({ id, name }) => {
        // The ids are sorted below with a comparator, since a plain `sort` compares text and would
        // put 10 before 9.
        const messages = messagesIn(user, id);
        return {
          id,
          name,
          path: name,
          total: messages.length,
          unseen: messages.filter((message) => !message.seen).length,
          uids: messages.map((message) => message.id).sort((a, b) => a - b),
        };
      }),
      sessions: sessions.map(({ id, state }) => ({ id, state })),
      devices: [...user.devices.values()],
      queue: queue.map(({ id, dueAt }) => ({ submissionId: id, dueAt: new Date(dueAt).toISOString() })),
      outbox: world.outbox
        .filter(({ from }) => ownsAddress(user, from))
        .map(({ to, subject, at }) => ({ to, subject, at })),
      sockets: world.events.count(user.id),
    });
  });

  // Both helpers get the same `getUser`, so ids and logins work in their routes as well.
  addDevMailRoutes(app, world, getUser);
  addDevRecordRoutes(app, world, getUser);
}

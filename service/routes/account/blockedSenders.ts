/*
 * Keeps the list of senders a user has blocked, with routes to read, count, add and remove them.
 * Entries are stored under a trimmed, lower-case address, and removal goes by id.
 */
import type { App } from '../../http/app';
import { notFound } from '../../http/refusal';
import { expectNoBody, filledText, nullable, readBody, text } from '../../http/schema';
import { signedIn } from '../../world/sessions';
import { nextId, type World } from '../../world/world';

export function addBlockedSenderRoutes(app: App, world: World): void {
  app.get('/v1/blacklists/senders', (c) => {
    const { user } = signedIn(c, world);
    return c.json({ success: true, results: user.blockedSenders });
  });

  app.get('/v1/blacklists/senders/count', (c) => {
    const { user } = signedIn(c, world);
    return c.json({ success: true, count: user.blockedSenders.length });
  });

  app.put('/v1/blacklists/senders', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, { address: filledText, name: nullable(text) });
    const address = body.address.trim().toLowerCase();
    let sender = user.blockedSenders.find((known) => known.address === address);
    // Blocking a known address again adds nothing: the answer has the old id, and the stored name
    // and date stay as they were.
    if (!sender) {
      const created = new Date().toISOString();
      sender = { id: nextId(world, 'blocked'), address, name: body.name, created };
      user.blockedSenders.push(sender);
    }
    return c.json({ success: true, id: sender.id });
  });

  app.delete('/v1/blacklists/senders/:id', async (c) => {
    const { user } = signedIn(c, world);
    await expectNoBody(c);
    const id = c.req.param('id');
    // Checked first because the filter below would pass over an unknown id without a word.
    if (!user.blockedSenders.some((sender) => sender.id === id)) notFound();
    user.blockedSenders = user.blockedSenders.filter((sender) => sender.id !== id);
    return c.json({ success: true });
  });
}

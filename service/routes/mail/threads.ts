/*
 * Lists a conversation, summarises it and deletes conversations from one folder. Both reading
 * routes go through `getThread`, which hides drafts; deletion works on the unfiltered messages.
 */
import type { App } from '../../http/app';
import { notFound } from '../../http/refusal';
import { filledText, list, readBody, text } from '../../http/schema';
import { deleteMessage, dropMessage, getFolder, messagesOfThread, systemFolder } from '../../mail/store';
import type { Message } from '../../mail/types';
import { starredThreads, threadSizes, toThreadRow } from '../../mail/wire';
import { signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import type { World } from '../../world/world';

/** The conversation as the reader shows it, without drafts. */
function getThread(user: User, id: string): Message[] {
  const drafts = systemFolder(user, 'Drafts').id;
  const messages = messagesOfThread(user, id).filter((message) => message.folder !== drafts);
  // A conversation made up of drafts alone is reported as not found.
  return messages.length > 0 ? messages : notFound('Thread not found');
}

export function addThreadRoutes(app: App, world: World): void {
  app.get('/v1/threads/:id', (c) => {
    const { user } = signedIn(c, world);
    const messages = getThread(user, c.req.param('id'));
    // The id decides between messages stored at the same moment, which keeps the order stable.
    messages.sort((a, b) => a.storedAt - b.storedAt || a.id - b.id);
    const sizes = threadSizes(user);
    return c.json({ results: messages.map((message) => toThreadRow(user, message, sizes)) });
  });

  app.get('/v1/threads/:id/meta', (c) => {
    const { user } = signedIn(c, world);
    const id = c.req.param('id');
    const messages = getThread(user, id);
    // One unread message makes the whole conversation unread; drafts have no say in it.
    return c.json({
      id,
      seen: messages.every((message) => message.seen),
      flagged: starredThreads(user).has(id),
    });
  });

  app.delete('/v1/threads', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, { mailbox: filledText, threads: list(text) });
    const folder = getFolder(user, body.mailbox);
    const gone: string[] = [];
    // The set keeps an id that was sent twice from being handled twice.
    for (const thread of new Set(body.threads)) {
      const messages = messagesOfThread(user, thread);
      const doomed = messages.filter((message) => message.folder === folder.id);
      if (doomed.length === 0) continue;
      // If the folder holds the whole conversation, its messages are dropped and the thread is
      // announced once below. If another folder holds a part, even a draft, the messages here are
      // deleted one by one and the thread is not reported as gone.
      if (doomed.length === messages.length) {
        for (const message of doomed) dropMessage(user, message);
        gone.push(thread);
      } else {
        for (const message of doomed) deleteMessage(world, user, message);
      }
    }
    if (gone.length > 0) world.events.send(user.id, 'thread.deleted', { threads: gone });
    return c.json({ success: true });
  });
}

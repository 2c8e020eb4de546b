/*
 * Lists, shows, flags, moves and deletes messages, and hands out attachments and
 * password-protected content. The routes resolve the signed-in user first and look up messages
 * through that user. Bulk requests name their targets as single messages or as whole
 * conversations; both forms are turned into one flat list before anything changes. Unknown targets
 * are left out of that list, and a bulk flag or move fails with 404 only if nothing remains.
 * Listing, moving and most flag changes are left to the mail modules.
 */
import type { App } from '../../http/app';
import { notFound, refuse, refuseFields } from '../../http/refusal';
import {
  bool,
  expectNoBody,
  filledText,
  int,
  list,
  oneOf,
  optional,
  readBody,
  readQuery,
  record,
  text,
} from '../../http/schema';
import { listMessages } from '../../mail/list';
import {
  deleteMessage,
  findMessage,
  getFolder,
  getMessage,
  messagesOfThread,
  moveMessages,
  setFlags,
  systemFolder,
} from '../../mail/store';
import type { Message } from '../../mail/types';
import { toFullMessage } from '../../mail/wire';
import { signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import type { World } from '../../world/world';

/**
 * These filters can only be switched on: "flagged=false" is refused and not read as "no filter".
 */
const TRUE = oneOf('true');

function messageId(text: string): number {
  // At most 15 digits, so the number stays below 2^53 and is converted exactly. Signs, fractions
  // and letters count as a message that does not exist.
  return /^\d{1,15}$/.test(text) ? Number(text) : notFound('Message not found');
}

/** A request names messages in one of two ways. It is refused when it uses both or none. */
function expectExactlyOne(body: Record<string, unknown>, names: string[]): void {
  // Compares with undefined and not by truth, so "seen: false" counts as given.
  const given = names.filter((name) => body[name] !== undefined);
  if (given.length !== 1) refuseFields([`${names.join(' or ')} is required, and only one of them`]);
}

/**
 * Gives one list for each known conversation. Repeated ids count once and unknown ones vanish, so
 * callers can rely on a first message in each list.
 */
function threadsOf(user: User, ids: string[]): Message[][] {
  return [...new Set(ids)].map((id) => messagesOfThread(user, id)).filter((thread) => thread.length > 0);
}

/** When a conversation is moved, its sent messages and drafts stay in their folders, unless it has no others. */
function movableOf(user: User, thread: Message[]): Message[] {
  const sent = systemFolder(user, 'Sent Mail').id;
  const drafts = systemFolder(user, 'Drafts').id;
  // Two inbox messages and one sent reply: the two are moved. One sent message and a draft: only
  // the sent one is moved. Nothing but drafts: the list is empty.
  const received = thread.filter((message) => message.folder !== sent && message.folder !== drafts);
  return received.length > 0 ? received : thread.filter((message) => message.folder === sent);
}

export function addMessageRoutes(app: App, world: World): void {
  app.get('/v1/mailboxes/:id/messages', (c) => {
    const { user } = signedIn(c, world);
    const query = readQuery(c, {
      flagged: optional(TRUE),
      seen: optional(oneOf('true', 'false')),
      hasAttachments: optional(TRUE),
      encrypted: optional(TRUE),
      address: optional(filledText),
      search: optional(text),
      cursor: optional(text),
    });
    return c.json(listMessages(user, getFolder(user, c.req.param('id')), query));
  });

  app.get('/v1/mailboxes/:id/messages/:uid', (c) => {
    const { user } = signedIn(c, world);
    const message = getMessage(user, c.req.param('id'), messageId(c.req.param('uid')));
    return c.json(toFullMessage(user, message, new URL(c.req.url).origin));
  });

  app.delete('/v1/mailboxes/:id/messages/:uid', async (c) => {
    const { user } = signedIn(c, world);
    await expectNoBody(c);
    deleteMessage(world, user, getMessage(user, c.req.param('id'), messageId(c.req.param('uid'))));
    return c.json({ success: true });
  });

  app.patch('/v1/mailboxes/messages', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, {
      messages: optional(list(record({ thread: text, mailbox: text, uid: int }))),
      threads: optional(list(text)),
      seen: optional(bool),
      flagged: optional(bool),
      detachDraftReference: optional(oneOf(true)),
    });
    expectExactlyOne(body, ['messages', 'threads']);
    expectExactlyOne(body, ['seen', 'flagged', 'detachDraftReference']);

    const threads = threadsOf(user, body.threads ?? []);
    // Looked up by mailbox and uid; the thread in the request is checked for its type but not
    // used. The empty list makes flatMap skip messages that do not exist.
    const named = (body.messages ?? []).flatMap(({ mailbox, uid }) => findMessage(user, mailbox, uid) ?? []);
    const messages = body.threads ? threads.flat() : named;
    if (messages.length === 0) notFound('Message not found');

    if (body.detachDraftReference) {
      // Only the links from the message to its drafts are cleared; the drafts themselves stay.
      for (const message of messages) message.draftReferences = [];
    } else if (body.threads && body.seen !== undefined) {
      // Marking whole conversations sets the flag here and sends one event for each conversation,
      // instead of going through setFlags.
      for (const message of messages) message.seen = body.seen;
      for (const [message] of threads) {
        world.events.send(user.id, 'thread.seen', { threadId: message!.thread, value: body.seen });
      }
    } else {
      const { seen, flagged } = body;
      // Exactly one of the three changes was given and detaching is handled above, so flagged is
      // set whenever seen is not. Stars for whole conversations also end up here.
      setFlags(world, user, messages, seen === undefined ? { flagged } : { seen });
    }
    return c.json({ success: true });
  });

  app.put('/v1/mailboxes/messages', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, {
      destination: filledText,
      batch: optional(list(record({ mailbox: text, uid: int, sourceMailbox: text }))),
      threads: optional(list(text)),
    });
    expectExactlyOne(body, ['batch', 'threads']);
    const destination = getFolder(user, body.destination);
    // Messages named one by one move as asked, even sent ones. Whole conversations pass through
    // movableOf, which holds back sent messages and drafts. The source is sourceMailbox; mailbox
    // is checked but not used.
    const messages = body.batch
      ? body.batch.flatMap(({ sourceMailbox, uid }) => findMessage(user, sourceMailbox, uid) ?? [])
      : threadsOf(user, body.threads ?? []).flatMap((thread) => movableOf(user, thread));
    if (messages.length === 0) notFound('Message not found');
    moveMessages(world, user, messages, destination);
    return c.json({ success: true });
  });

  app.delete('/v1/mailboxes/:id/drafts', async (c) => {
    const { user } = signedIn(c, world);
    const { draftIds } = await readBody(c, { draftIds: list(int) });
    const folder = getFolder(user, c.req.param('id'));
    for (const id of draftIds) {
      const draft = findMessage(user, folder.id, id);
      // Ids that are unknown or belong to a message that is not a draft are skipped, so the
      // request succeeds and cannot delete ordinary mail.
      if (draft?.isDraft) deleteMessage(world, user, draft);
    }
    return c.json({ success: true });
  });

  app.get('/v1/mailboxes/:id/messages/:uid/attachments/:attachmentId', (c) => {
    const { user } = signedIn(c, world);
    const folder = c.req.param('id');
    // Looks for the folder among the other users first. This must come before getMessage, which
    // searches only the mail of the signed-in user and could not tell a foreign folder from a
    // missing one.
    const isForeign = [...world.users.values()].some(
      (other) => other !== user && other.folders.some((candidate) => candidate.id === folder),
    );
    if (isForeign) refuse(403, 'Access denied');
    const message = getMessage(user, folder, messageId(c.req.param('uid')));
    const file = message.files.find((candidate) => candidate.id === c.req.param('attachmentId'));
    if (!file) notFound('Attachment not found');
    // The general type makes a browser save the file instead of showing it, whatever it contains.
    return c.body(Uint8Array.from(file.bytes), 200, {
      'content-type': 'application/octet-stream',
      'content-length': String(file.size),
    });
  });

  app.get('/v1/encrypted-content/:key', (c) => {
    const { user } = signedIn(c, world);
    const key = c.req.param('key');
    // Knowing a key is not enough: one of the user's own messages must hold it. A foreign key and
    // an unknown key get the same 404.
    const holds = [...user.messages.values()].some((message) => message.encryptedContent?.key === key);
    const content = world.encryptedContents.get(key);
    if (!holds || !content) notFound('Content not found');
    // Content is already gone at the exact moment of expiry. The check follows the one for
    // ownership, so only a holder learns that it has expired.
    if (content.expiredAt <= world.clock.now()) refuse(410, 'Content expired');
    return c.json({ content: content.text });
  });
}

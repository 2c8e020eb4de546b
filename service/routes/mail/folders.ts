/*
 * Lists, creates, renames and deletes the mail folders of the signed-in user. Changes work
 * directly on the user's list of folders and on the mail store, and then send an event so that
 * clients can reload. The checks come before the first change, so a refused request leaves folders
 * and mail as they were.
 */
import type { App } from '../../http/app';
import { refuse } from '../../http/refusal';
import { expectNoBody, filledText, readBody } from '../../http/schema';
import { dropMessage, getFolder, isSystemFolder, messagesIn, placeMessage } from '../../mail/store';
import type { Folder } from '../../mail/types';
import { signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import { nextId, type World } from '../../world/world';

/**
 * The counts are taken from the messages on each call, so there is no stored number to keep up to
 * date.
 */
function toFolder(user: User, { id, name }: Folder) {
  const messages = messagesIn(user, id);
  return {
    id,
    name,
    path: name,
    total: messages.length,
    unseen: messages.filter((message) => !message.seen).length,
  };
}

/**
 * Names are compared without regard to case: "Work" blocks "work". When renaming, the folder
 * itself is passed as except, so that changing "work" to "Work" does not collide with its own old
 * name.
 */
function expectFreeName(user: User, name: string, except?: Folder): void {
  const wanted = name.toLowerCase();
  const taken = user.folders.some((folder) => folder !== except && folder.name.toLowerCase() === wanted);
  if (taken) refuse(409, 'Mailbox already exists');
}

/**
 * Use this before changing a folder. It refuses system folders with 403, which protects them from
 * being renamed or deleted; listing uses no such check.
 */
function getOwnFolder(user: User, id: string): Folder {
  const folder = getFolder(user, id);
  if (isSystemFolder(folder)) refuse(403, 'System folder');
  return folder;
}

export function addFolderRoutes(app: App, world: World): void {
  app.get('/v1/mailboxes', (c) => {
    const { user } = signedIn(c, world);
    return c.json({ success: true, results: user.folders.map((folder) => toFolder(user, folder)) });
  });

  app.post('/v1/mailboxes', async (c) => {
    const { user } = signedIn(c, world);
    const name = (await readBody(c, { path: filledText })).path.trim();
    expectFreeName(user, name);
    // Ids are counted, not made from the name. Otherwise the client's caches would take a new folder for a deleted one
    // of the same name.
    const folder = { id: `${user.id.slice(2)}-${nextId(world, 'folder')}`, name };
    user.folders.push(folder);
    world.events.send(user.id, 'mailboxes');
    return c.json({ success: true, id: folder.id });
  });

  app.patch('/v1/mailboxes/:id', async (c) => {
    const { user } = signedIn(c, world);
    const folder = getOwnFolder(user, c.req.param('id'));
    const name = (await readBody(c, { path: filledText })).path.trim();
    expectFreeName(user, name, folder);
    folder.name = name;
    world.events.send(user.id, 'mailboxes');
    return c.json({ success: true });
  });

  app.delete('/v1/mailboxes/:id', async (c) => {
    const { user } = signedIn(c, world);
    const folder = getOwnFolder(user, c.req.param('id'));
    // The destination is expected in the query, not in a body.
    await expectNoBody(c);
    const moveTo = c.req.query('moveTo');
    // A missing moveTo means that no destination was chosen. A given one goes through getFolder,
    // and may be a system folder.
    const destination = moveTo === undefined ? null : getFolder(user, moveTo);
    const messages = messagesIn(user, folder.id);
    // An empty folder can be deleted without a destination. For a full one the client gets a code
    // that tells this conflict from the 409 for a name already in use.
    if (messages.length > 0 && !destination) {
      refuse(409, 'Mailbox is not empty', { code: 'MailboxNotEmpty' });
    }
    // Without this check the messages would be placed in the folder that is removed a few steps
    // later, and no listed folder would hold them.
    if (destination === folder) refuse(400, 'Mail cannot move into the folder that is deleted');
    for (const message of messages) {
      if (destination) placeMessage(user, message, destination.id);
      else dropMessage(user, message);
    }
    // Comes after the moves, so the messages have their new place before the old folder
    // disappears.
    user.folders = user.folders.filter((other) => other !== folder);
    world.events.send(user.id, 'mailboxes');
    // Lists of messages changed only if something was moved.
    if (messages.length > 0) world.events.send(user.id, 'messages');
    return c.json({ success: true });
  });
}

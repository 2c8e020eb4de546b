/*
 * Keeps a user's messages in one map whose key is made from folder and id, and reports changes as
 * events. `storeMessage`, `dropMessage` and `placeMessage` change the data silently; the functions
 * that add, delete and move messages wrap them and then send the event. Because the key repeats
 * fields of the message, a new folder or id must go through `placeMessage`, or lookups would miss
 * it. Removing or moving a draft also clears the links that other messages hold to it.
 */
import { notFound } from '../http/refusal';
import type { User } from '../world/types';
import type { World } from '../world/world';
import type { Folder, Letter, Message, ReferenceAction } from './types';
import { starredThreads, toRow } from './wire';

export const SYSTEM_FOLDERS = ['INBOX', 'Sent Mail', 'Drafts', 'Junk', 'Trash'] as const;
type SystemFolder = (typeof SYSTEM_FOLDERS)[number];

export function systemFolder(user: User, name: SystemFolder): Folder {
  // Relies on every user having all the system folders; a missing one would give undefined despite
  // the type.
  return user.folders.find((folder) => folder.name === name)!;
}

export function isSystemFolder(folder: Folder): boolean {
  // The name alone decides. The cast is needed because the narrow tuple type doesn't accept an
  // arbitrary string.
  return (SYSTEM_FOLDERS as readonly string[]).includes(folder.name);
}

export function getFolder(user: User, id: string): Folder {
  return user.folders.find((folder) => folder.id === id) ?? notFound('Mailbox not found');
}

function messageKey(folder: string, id: number): string {
  // Ids are unique only within a folder, so message 7 of folder `a` and message 7 of folder `b`
  // are different entries.
  return `${folder}/${id}`;
}

export function findMessage(user: User, folder: string, id: number): Message | undefined {
  return user.messages.get(messageKey(folder, id));
}

export function getMessage(user: User, folder: string, id: number): Message {
  return findMessage(user, folder, id) ?? notFound('Message not found');
}

export function messagesIn(user: User, folderId: string): Message[] {
  // Returns a new array, so callers may sort it or move its messages while they loop.
  return [...user.messages.values()].filter((message) => message.folder === folderId);
}

export function messagesOfThread(user: User, thread: string): Message[] {
  if (thread === '') return [];
  return [...user.messages.values()].filter((message) => message.thread === thread);
}

function freeId(user: User, folder: string): number {
  // One counter serves all folders of the user, but messages stored with a given id may be ahead
  // of it. If it stands at 7, and 7 and 8 are taken, this returns 9 and leaves 10.
  while (findMessage(user, folder, user.nextMessageId)) user.nextMessageId += 1;
  return user.nextMessageId++;
}

/**
 * `storeMessage` fills in the optional fields. The answered and forwarded marks can't be given,
 * since a new message starts without them.
 */
export type NewMessage = Letter &
  Pick<Message, 'folder' | 'addressId'> &
  Partial<
    Pick<
      Message,
      | 'id'
      | 'thread'
      | 'storedAt'
      | 'seen'
      | 'flagged'
      | 'isDraft'
      | 'secret'
      | 'reference'
      | 'draftReferences'
    >
  >;

function threadIdOf(user: User, firstMessageId: number): string {
  // Drops the first two characters of the user id: user `u_ab` and message 12 give `t_ab_12`.
  return `t_${user.id.slice(2)}_${firstMessageId}`;
}

/** Puts a message into a folder without an event. */
export function storeMessage(user: User, message: NewMessage): Message {
  const id = message.id ?? freeId(user, message.folder);
  // The order matters: values of `message` override the defaults above it, while id, thread and
  // time come last because they may be present but undefined. For the other fields an explicit
  // undefined would replace the default, so leave them out or give a value.
  const stored: Message = {
    seen: false,
    flagged: false,
    answered: false,
    forwarded: false,
    isDraft: false,
    draftReferences: [],
    ...message,
    id,
    thread: message.thread || threadIdOf(user, id),
    storedAt: message.storedAt ?? Date.now(),
  };
  // A message with the same folder and id would be replaced.
  user.messages.set(messageKey(stored.folder, id), stored);
  return stored;
}

export function announceCreated(world: World, user: User, message: Message): void {
  world.events.send(user.id, 'message.created', toRow(user, message, { starred: starredThreads(user) }));
}

export function addMessage(world: World, user: User, message: NewMessage): Message {
  // Comes before the event, which needs the id and thread assigned here.
  const stored = storeMessage(user, message);
  announceCreated(world, user, stored);
  return stored;
}

/** Removes a message for good. When it is a draft, the message that it answers no longer names it. */
export function dropMessage(user: User, message: Message): void {
  user.messages.delete(messageKey(message.folder, message.id));
  if (message.isDraft) forgetDraft(user, message.folder, message.id);
}

export function deleteMessage(world: World, user: User, message: Message): void {
  dropMessage(user, message);
  world.events.send(user.id, 'message.deleted', { mailbox: message.folder, uid: message.id });
}

function forgetDraft(user: User, folder: string, draftId: number): void {
  for (const message of user.messages.values()) {
    // Compares folder and id together, since another folder can hold a draft with the same id.
    message.draftReferences = message.draftReferences.filter(
      (draft) => draft.mailbox !== folder || draft.id !== draftId,
    );
  }
}

/** Moves a message without an event. It gets a new id only when the folder already has a message with the old one. */
export function placeMessage(user: User, message: Message, folder: string): void {
  // Must happen while the message still has its old folder and id, which make up the key. It also
  // keeps a message from colliding with itself when the folder stays the same.
  user.messages.delete(messageKey(message.folder, message.id));
  // The links name the draft by its old place and would point nowhere after the move.
  if (message.isDraft) forgetDraft(user, message.folder, message.id);
  if (findMessage(user, folder, message.id)) message.id = freeId(user, folder);
  message.folder = folder;
  user.messages.set(messageKey(folder, message.id), message);
}

export function moveMessages(world: World, user: User, messages: Message[], destination: Folder): void {
  // Messages that are already in the destination are skipped, so they keep their ids and links.
  const moved = messages
    .filter((message) => message.folder !== destination.id)
    .map((message) => {
      // Noted before `placeMessage` overwrites the folder and perhaps the id.
      const source = { sourceMailbox: message.folder, sourceUid: message.id, destMailbox: destination.id };
      placeMessage(user, message, destination.id);
      return source;
    });
  if (moved.length > 0) world.events.send(user.id, 'message.moved', { messages: moved });
}

/**
 * A flag that is left out stays as it is on the message.
 */
type Flags = Partial<Pick<Message, 'seen' | 'flagged' | 'answered' | 'forwarded'>>;

function announceFlags(world: World, user: User, messages: Message[], updates: Flags): void {
  world.events.send(user.id, 'message.updated', {
    messages: messages.map(({ thread, folder, id }) => ({ thread, mailbox: folder, uid: id })),
    updates,
  });
}

export function setFlags(world: World, user: User, messages: Message[], updates: Flags): void {
  // Changes the stored objects themselves; the map needs no update because flags aren't part of
  // the key.
  for (const message of messages) Object.assign(message, updates);
  announceFlags(world, user, messages, updates);
}

/** The mark that the original message gets. */
export function markOf(action: ReferenceAction): 'answered' | 'forwarded' {
  // Any action other than forwarding counts as an answer.
  return action === 'forward' ? 'forwarded' : 'answered';
}

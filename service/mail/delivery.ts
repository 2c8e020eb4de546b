import type { AutoReply, User } from '../world/types';
import { findRecipient, isStorageFull, type Recipient } from '../world/users';
import { nextId, type World } from '../world/world';
import { addMessage, type NewMessage, storeMessage, systemFolder } from './store';
import { textOfHtml } from './text';
import type { Letter, Message, Person } from './types';

interface DeliveryOptions {
  /** The `Message-ID` of the message that this one answers. It is the same for all recipients. */
  answers?: string;
  folder?: string;
  thread?: string;
  storedAt?: number;
  seen?: boolean;
  flagged?: boolean;
  /** No event for this message: many are delivered at once, with one event for all. */
  quietly?: boolean;
  /** Sent automatically, so it gets no automatic answer. */
  automatic?: boolean;
}

function isBlocked(user: User, sender: string): boolean {
  const wanted = sender.trim().toLowerCase();
  return user.blockedSenders.some(({ address }) => address === wanted);
}

function threadHolding(user: User, msgid: string | undefined): string | undefined {
  if (!msgid) return undefined;
  for (const message of user.messages.values()) if (message.msgid === msgid) return message.thread;
  return undefined;
}

function bare({ name, address }: Person): Person {
  return { name, address };
}

/** Puts a letter into a recipient's folder. Null when the recipient has blocked the sender or has no storage left. */
export function deliver(
  world: World,
  { user, address }: Recipient,
  letter: Letter,
  options: DeliveryOptions = {},
): Message | null {
  if (isBlocked(user, letter.from.address) || isStorageFull(world, user)) return null;
  const { folder, thread, storedAt, seen, flagged } = options;
  const message: NewMessage = {
    ...letter,
    bcc: [],
    folder: folder ?? systemFolder(user, 'INBOX').id,
    thread: thread ?? threadHolding(user, options.answers),
    storedAt,
    seen: seen ?? false,
    flagged: flagged ?? false,
    addressId: address.id,
  };
  if (letter.encryptionType === 'v2v') {
    const recipients = [...letter.to, ...letter.cc, ...letter.bcc];
    message.secret = recipients.find((person) => person.address.toLowerCase() === address.address)?.secret;
  }
  const stored = options.quietly ? storeMessage(user, message) : addMessage(world, user, message);
  if (!options.automatic) answerAutomatically(world, { user, address }, letter);
  return stored;
}

function answersNow(world: World, reply: AutoReply, addressId: string): boolean {
  const now = world.clock.now();
  return (
    reply.enabled &&
    (!reply.start || Date.parse(reply.start) <= now) &&
    (!reply.end || Date.parse(reply.end) > now) &&
    (reply.addresses.length === 0 || reply.addresses.includes(addressId))
  );
}

/** Answers each sender once a day, so that two automatic replies don't answer each other for ever. */
function answerAutomatically(world: World, { user, address }: Recipient, letter: Letter): void {
  const reply = user.autoReply;
  const sender = letter.from.address;
  if (!reply || !sender || sender.toLowerCase() === address.address || !answersNow(world, reply, address.id))
    return;
  const day = new Date(world.clock.now()).toISOString().slice(0, 10);
  const key = `${sender.toLowerCase()} ${day}`;
  if (user.autoReplied.has(key)) return;
  user.autoReplied.add(key);
  const html = reply.html || reply.text;
  const answer: Letter = {
    from: { name: user.name, address: address.address },
    to: [bare(letter.from)],
    cc: [],
    bcc: [],
    subject: reply.subject || `Re: ${letter.subject}`,
    html: [html],
    text: reply.text || textOfHtml(html),
    date: new Date().toISOString(),
    msgid: newMessageId(world),
    replyTo: [],
    files: [],
  };
  post(world, answer, sender, { answers: letter.msgid, automatic: true });
}

export function newMessageId(world: World): string {
  return `<${nextId(world, 'mail')}@vorlix.example>`;
}

/** Delivers a letter to one address: to a user of this service, or into the outbox for other services. */
export function post(world: World, letter: Letter, address: string, options: DeliveryOptions = {}): void {
  const recipient = findRecipient(world, address);
  if (recipient) {
    deliver(world, recipient, letter, options);
    return;
  }
  world.outbox.push({
    from: letter.from.address,
    to: address,
    subject: letter.subject,
    at: new Date().toISOString(),
  });
}

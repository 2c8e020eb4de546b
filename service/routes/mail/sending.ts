/*
 * Accepts mail for sending, takes it back on request and saves drafts. A submit route signs the
 * caller in, consults the identity gate, checks the body against a strict shape and builds a
 * `Letter` from it. The shared `send` then checks sender, recipients and storage and puts the
 * letter in the queue. The time to undo starts when the response has closed; until the submission
 * leaves `world.queue`, the cancel route can turn it back into a draft. Saving a draft uses
 * neither the gate nor the queue.
 */
import type { App, Call } from '../../http/app';
import { refuse, refuseFields } from '../../http/refusal';
import {
  aesText,
  base64,
  type Check,
  filledText,
  int,
  iso,
  list,
  nullable,
  oneOf,
  optional,
  readBody,
  record,
  type Shape,
  sealed,
  text,
} from '../../http/schema';
import { newMessageId } from '../../mail/delivery';
import { saveDraft } from '../../mail/drafts';
import { keepEncryptedContent } from '../../mail/encryption';
import { fileFromUpload } from '../../mail/files';
import { type Sending, startWindow, submit } from '../../mail/submissions';
import { textOfHtml } from '../../mail/text';
import type { Letter, Person } from '../../mail/types';
import { type IdentityGate, SITE_KEYS } from '../../world/identity';
import { signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import { findRecipient, isStorageFull, ownsAddress } from '../../world/users';
import type { World } from '../../world/world';

/**
 * 50 MiB, or 52,428,800; a length equal to it still passes.
 */
const LARGEST_BODY = 50 * 1024 * 1024;
/**
 * The three limits apply to each field separately, so one message can name up to 30 + 30 + 10 = 70
 * recipients.
 */
const MOST_TO = 30;
const MOST_CC = 30;
const MOST_BCC = 10;

const person = record({ address: filledText, name: text });
const sealedPerson = record({ address: filledText, name: text, secret: sealed });
const attachment = record({
  filename: filledText,
  contentType: text,
  content: base64,
  contentDisposition: text,
  size: int,
  cid: optional(filledText),
});
const reference = record({
  mailbox: filledText,
  id: int,
  action: oneOf('reply', 'replyAll', 'forward'),
  msgid: optional(text),
  thread: optional(text),
});

const COMMON = {
  subject: text,
  attachments: list(attachment),
  reference: optional(reference),
  draftId: optional(int),
} satisfies Shape;

const STANDARD = {
  ...COMMON,
  from: person,
  to: list(person),
  cc: list(person),
  bcc: list(person),
  html: text,
} satisfies Shape;

/**
 * Each person carries the message secret sealed for them. `html` is accepted only as an empty
 * string, because the content arrives as ciphertext in `text`.
 */
const SEALED = {
  ...COMMON,
  from: sealedPerson,
  to: optional(list(sealedPerson)),
  cc: list(sealedPerson),
  bcc: list(sealedPerson),
  text: aesText,
  html: oneOf(''),
  encrypted: oneOf(true),
  encryptionType: oneOf('v2v'),
} satisfies Shape;

/**
 * Reports a fault instead of throwing, so that it appears together with the faults of other
 * fields, and returns an empty list in either case.
 */
const empty: Check<never[]> = (value, name, faults) => {
  if (!Array.isArray(value) || value.length > 0) faults.push(`${name} must be an empty list`);
  return [];
};

/** Password mail has its whole content in `text`. */
const LOCKED = {
  from: person,
  to: list(person),
  cc: list(person),
  bcc: list(person),
  expiredAt: iso,
  hint: text,
  html: list(oneOf('')),
  date: iso,
  subject: text,
  attachments: empty,
  reference: optional(reference),
  text: aesText,
  draftId: optional(int),
} satisfies Shape;

/**
 * Looser than the shapes for sending: `to` may be absent, and nothing here asks for a recipient,
 * since a draft may be unfinished.
 */
const DRAFT = {
  from: person,
  to: optional(list(person)),
  cc: list(person),
  bcc: list(person),
  subject: text,
  html: text,
  attachments: list(attachment),
  encryptionType: nullable(oneOf('v2v', 'password')),
  expiredAt: optional(iso),
  hint: optional(text),
  reference: optional(reference),
  replaceDraftId: optional(int),
} satisfies Shape;

interface Recipients {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
}

function expectStorage(world: World, user: User): void {
  if (isStorageFull(world, user)) refuse(403, 'Storage is full', { code: 'StorageLimitExceeded' });
}

function expectSendable(world: World, user: User, { from, to, cc, bcc }: Recipients): void {
  // Refuses both an address that the user does not own and one of their own that is not active.
  if (!ownsAddress(user, from.address)?.active) refuse(400, 'Sender address is not yours');
  if (to.length + cc.length + bcc.length === 0) refuseFields(['to, cc or bcc must name somebody']);
  if (to.length > MOST_TO || cc.length > MOST_CC || bcc.length > MOST_BCC) refuse(400, 'Too many recipients');
  expectStorage(world, user);
}

async function expectAllowedSize(c: Call): Promise<void> {
  const length = Number(c.req.header('content-length') ?? (await c.req.text()).length);
  if (length > LARGEST_BODY) refuse(413, 'Message is too large');
}

async function readLetter(c: Call, world: World): Promise<Omit<Sending, 'beganAt'>> {
  // The presence of `encrypted` selects the shape, not its value: `encrypted: false` is read as
  // sealed mail and then fails the check for `true`. A body that is not JSON counts as standard
  // here, which leaves the complaint to `readBody`.
  const isSealed = (await c.req.json().catch(() => null))?.encrypted !== undefined;
  const rest = { date: new Date().toISOString(), msgid: newMessageId(world), replyTo: [] };
  if (!isSealed) {
    const { attachments, reference, draftId, html, ...body } = await readBody(c, STANDARD);
    const files = attachments.map(fileFromUpload);
    // The plain text is derived from the HTML, because the standard shape has no `text` field that
    // a client could send.
    const letter: Letter = { ...body, ...rest, html: [html], text: textOfHtml(html), files };
    return { letter, reference, draftId };
  }
  const { attachments, reference, draftId, encrypted: _, to = [], ...body } = await readBody(c, SEALED);
  // One recipient without a public key, or with full storage, refuses the whole letter before
  // anything is queued. For standard mail this function does not look at the recipients' accounts.
  for (const { address } of [...to, ...body.cc, ...body.bcc]) {
    const recipient = findRecipient(world, address);
    if (!recipient?.address.publicKey) refuse(400, 'Recipient has no key');
    expectStorage(world, recipient.user);
  }
  const letter: Letter = { ...body, ...rest, to, html: [], files: attachments.map(fileFromUpload) };
  return { letter, reference, draftId };
}

async function readLockedLetter(c: Call, world: World, isReply: boolean): Promise<Omit<Sending, 'beganAt'>> {
  // A reply must bring a `key`. For a first message it is optional in the shape only so that both
  // cases share one type; the next check refuses it there.
  const shape = isReply ? { ...LOCKED, key: filledText } : { ...LOCKED, key: optional(filledText) };
  const body = await readBody(c, shape);
  if (!isReply && body.key !== undefined) refuseFields(['key is not a known field']);
  // An expiry equal to the current time already counts as past.
  if (Date.parse(body.expiredAt) <= world.clock.now()) refuse(400, 'Expiration is in the past');
  const { from, to, cc, bcc, subject, date, hint, expiredAt, reference, draftId } = body;
  // The letter itself stays empty. The encrypted text goes into separate storage, and
  // `encryptedContent` is what connects the two.
  const letter: Letter = {
    from,
    to,
    cc,
    bcc,
    subject,
    date,
    msgid: newMessageId(world),
    html: [],
    text: '',
    replyTo: [],
    files: [],
    encryptionType: 'password',
    encryptedContent: keepEncryptedContent(world, body.text, { hint, expiredAt }),
  };
  return { letter, reference, draftId };
}

export function addSendingRoutes(app: App, world: World, gate: IdentityGate): void {
  const send = (c: Call, user: User, sending: Omit<Sending, 'beganAt'>) => {
    expectSendable(world, user, sending.letter);
    const { submission, sent } = submit(world, user, { ...sending, beganAt: c.get('beganAt') });
    const { outgoing } = c.env;
    // A connection that is already gone will not emit `close` again, so waiting for it would leave
    // the submission without a started window. Otherwise the window opens after the answer, and a
    // slow response does not use up the time to undo.
    if (outgoing.destroyed) startWindow(world, submission);
    else outgoing.once('close', () => startWindow(world, submission));
    return c.json({ success: true, id: sent.id, mailbox: sent.folder, submissionId: submission.id });
  };

  app.post('/v1/messages/submit', async (c) => {
    const { user } = signedIn(c, world);
    gate.admit(c, { siteKey: SITE_KEYS.sending });
    await expectAllowedSize(c);
    return send(c, user, await readLetter(c, world));
  });

  app.post('/v1/messages/password-encrypted/submit', async (c) => {
    const { user } = signedIn(c, world);
    gate.admit(c, { siteKey: SITE_KEYS.sending });
    await expectAllowedSize(c);
    return send(c, user, await readLockedLetter(c, world, false));
  });

  app.post('/v1/messages/password-encrypted/reply', async (c) => {
    const { user } = signedIn(c, world);
    gate.admit(c, { failsOpen: true });
    return send(c, user, await readLockedLetter(c, world, true));
  });

  app.post('/v1/messages/cancel', async (c) => {
    const { user } = signedIn(c, world);
    const { submissionId } = await readBody(c, { submissionId: text });
    const submission = world.queue.get(submissionId);
    // An unknown id and the submission of another user get the same answer, so the caller can't
    // tell them apart.
    if (submission?.userId !== user.id) return c.json({ success: false });
    const draft = submission.takeBack();
    // `uid` is the id of the restored draft, under which the client can open it again.
    return c.json({ success: true, uid: draft.id, mailbox: draft.folder });
  });

  app.post('/v1/messages/drafts/submit', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, DRAFT);
    const { attachments, to = [], encryptionType, hint, expiredAt, replaceDraftId, ...content } = body;
    // A `null` encryption type is left out of the draft, not stored. `hint` and `expiredAt` are
    // kept for password drafts and dropped for others, even if the client sent them.
    const draft = saveDraft(
      world,
      user,
      {
        ...content,
        to,
        files: attachments.map(fileFromUpload),
        ...(encryptionType && { encryptionType }),
        ...(encryptionType === 'password' && { encryptedContent: { hint, expiredAt } }),
      },
      replaceDraftId,
    );
    return c.json({ success: true, id: draft.id, mailbox: draft.folder });
  });
}

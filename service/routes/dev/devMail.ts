/*
 * Lets a test put mail into a user's folder without a sending client. The route finds the
 * recipient and the folder, composes a letter, which may be sealed or locked with a password, and
 * hands it to `deliver` once or `count` times. A single message leaves its event to `deliver`;
 * several are stored quietly and announced by one event at the end.
 */
import type { App } from '../../http/app';
import { notFound, refuse } from '../../http/refusal';
import {
  anything,
  base64,
  bool,
  either,
  filledText,
  int,
  iso,
  list,
  optional,
  readBody,
  record,
  text,
} from '../../http/schema';
import { deliver, newMessageId } from '../../mail/delivery';
import { lockLetter, sealLetter } from '../../mail/encryption';
import { MailFile } from '../../mail/files';
import { textOfHtml } from '../../mail/text';
import type { Letter, Person, TemplateData } from '../../mail/types';
import type { User } from '../../world/types';
import { findRecipient } from '../../world/users';
import type { World } from '../../world/world';

/**
 * 28 days, or 2,419,200,000 milliseconds.
 */
const PASSWORD_MAIL_MS = 28 * 24 * 60 * 60_000;

const person = record({ name: text, address: text });
const people = either(list(person), filledText);
const file = record({
  filename: filledText,
  contentType: filledText,
  content: optional(base64),
  size: optional(int),
  cid: optional(filledText),
});

function toPeople(given: string | Person[] | undefined): Person[] {
  if (given === undefined) return [];
  return typeof given === 'string' ? [{ name: '', address: given }] : given;
}

function toFile({ content, size, ...facts }: ReturnType<typeof file>): MailFile {
  // With `content` the given `size` is ignored. Without it the file is filled with `size` letters
  // x, so a test can have a large file without sending one.
  const bytes = content === undefined ? Buffer.alloc(size ?? 0, 'x') : Buffer.from(content, 'base64');
  // A content id marks a file that the HTML shows itself, so it isn't listed as a plain
  // attachment.
  const disposition = facts.cid ? 'inline' : 'attachment';
  // The size is taken from the real bytes, so it can't disagree with the content.
  return new MailFile({ ...facts, size: bytes.length, disposition }, () => bytes);
}

export function addDevMailRoutes(app: App, world: World, getUser: (name: string) => User): void {
  app.post('/dev/messages', async (c) => {
    const body = await readBody(c, {
      to: filledText,
      from: person,
      subject: text,
      html: optional(text),
      text: optional(text),
      attachments: optional(list(file)),
      thread: optional(filledText),
      cc: optional(people),
      replyTo: optional(people),
      folder: optional(filledText),
      date: optional(iso),
      seen: optional(bool),
      flagged: optional(bool),
      templateType: optional(filledText),
      templateData: anything,
      v2v: optional(bool),
      password: optional(filledText),
      hint: optional(text),
      expiredAt: optional(iso),
      count: optional(int),
    });
    // Without an @, `to` is a user id or a login, and the mail goes to that user's first address.
    const address = body.to.includes('@') ? body.to : getUser(body.to).addresses[0]!.address;
    const recipient = findRecipient(world, address) ?? notFound(`Nobody receives mail for ${address}`);
    const { user } = recipient;
    // The folder may be given by id or by name. If it is left out, `folder` is undefined and the
    // choice is left to `deliver`.
    const folder = user.folders.find(({ id, name }) => body.folder === id || body.folder === name);
    if (body.folder && !folder) notFound(`No folder "${body.folder}"`);

    // This runs once for each message, so every copy gets its own message id and its own sealing
    // or locking.
    const compose = (): Letter => {
      const letter: Letter = {
        from: body.from,
        to: [{ name: recipient.address.name, address }],
        cc: toPeople(body.cc),
        bcc: [],
        subject: body.subject,
        html: body.html === undefined ? [] : [body.html],
        text: body.text ?? textOfHtml(body.html ?? ''),
        date: body.date ?? new Date().toISOString(),
        msgid: newMessageId(world),
        replyTo: toPeople(body.replyTo),
        files: (body.attachments ?? []).map(toFile),
        templateType: body.templateType,
        templateData: body.templateData as TemplateData | undefined,
      };
      // Sealing comes first: with `v2v` set, a password in the same request has no effect.
      if (body.v2v) return sealLetter(world, letter);
      if (!body.password) return letter;
      const expiredAt = body.expiredAt ?? new Date(Date.now() + PASSWORD_MAIL_MS).toISOString();
      return lockLetter(world, letter, { password: body.password, hint: body.hint ?? '', expiredAt });
    };

    const { thread, seen, flagged } = body;
    const storedAt = body.date === undefined ? Date.now() : Date.parse(body.date);
    const count = body.count ?? 1;
    let last = null;
    // The last message gets the asked time and the others lie before it: with a count of 3 and a
    // time of 1000 they get 998, 999 and 1000.
    for (let index = 0; index < count; index += 1) {
      // The messages are stored a millisecond apart, so that their order stays.
      const options = { folder: folder?.id, thread, seen, flagged, storedAt: storedAt - count + 1 + index };
      last = deliver(world, recipient, compose(), { ...options, quietly: count > 1 });
    }
    // `last` is also null if `count` is 0, as the loop then never runs.
    if (!last) refuse(409, 'The recipient does not take this mail');
    if (count > 1) world.events.send(user.id, 'messages');
    // With several messages, only the last one is named in the answer.
    return c.json({ uid: last.id, mailbox: last.folder, thread: last.thread });
  });
}

/*
 * Reads and saves the one automatic reply of an account. Saving replaces the whole record, so a
 * client has to send every field each time, and reading falls back to a switched-off reply.
 */
import type { App } from '../../http/app';
import { notFound } from '../../http/refusal';
import { bool, either, iso, list, nullable, readBody, text } from '../../http/schema';
import { signedIn } from '../../world/sessions';
import type { AutoReply } from '../../world/types';
import type { World } from '../../world/world';

const NEVER_SAVED: AutoReply = {
  enabled: false,
  subject: '',
  text: '',
  html: '',
  start: null,
  end: null,
  addresses: [],
};

export function addAutoReplyRoutes(app: App, world: World): void {
  app.get('/v1/autoreplies', (c) => {
    const { user } = signedIn(c, world);
    const reply = user.autoReply ?? NEVER_SAVED;
    const { start, end } = reply;
    // The dates go out twice, as start and end and again as startDate and endDate.
    return c.json({ success: true, user: user.id, ...reply, message: '', startDate: start, endDate: end });
  });

  app.put('/v1/autoreplies', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, {
      enabled: bool,
      html: either(list(text), text),
      text,
      subject: text,
      start: nullable(iso),
      end: nullable(iso),
      addresses: list(text),
    });
    // The list holds ids of the user's own addresses, not the addresses themselves.
    if (!body.addresses.every((id) => user.addresses.some((own) => own.id === id)))
      notFound('Address not found');
    // Turns both accepted forms into one string: ['a', 'b'] and 'ab' are both stored as 'ab'.
    user.autoReply = { ...body, html: [body.html].flat().join('') };
    // Saving starts this record afresh, even if the reply is unchanged.
    user.autoReplied.clear();
    return c.json({ success: true });
  });
}

/*
 * Times three taps in one slowed inbox: a message opened while unread, the same message opened
 * once read, and the composer. Each round ends by making the message unread again through the
 * service, because the next round starts with the unread case. The samples gather by kind in
 * `works`, and the result shows the median of each.
 */
import { type Line, median } from '../measure';
import { openInbox } from '../openInbox';

/**
 * An odd count has a true middle: `median` takes index floor(7 / 2) = 3 of the sorted times.
 */
const RUNS = 7;
const SUBJECT = 'Your mailbox is almost full';
/** The message's page has replaced the grey bars. */
const MESSAGE_SHOWN = { selector: 'iframe', without: '[aria-label="Loading message"]' };
const COMPOSER_SHOWN = { selector: '[aria-label="Subject"]' };

/** Opens messages that are stored on the device, as most opened ones are. */
export const line: Line = {
  title: 'From the tap to a message or the composer, at a quarter of the processor',
  async measure(browser) {
    const { page, service, measureTap, close } = await openInbox(browser);
    const row = page.locator('[data-row="whole"]').filter({ hasText: SUBJECT }).first();
    const works: Record<'unread' | 'read' | 'composer', number[]> = { unread: [], read: [], composer: [] };
    for (let run = 0; run < RUNS; run++) {
      for (const kind of ['unread', 'read'] as const) {
        works[kind].push(await measureTap(row, MESSAGE_SHOWN));
        await page.getByRole('button', { name: 'Back' }).click();
        await row.waitFor();
      }
      works.composer.push(await measureTap(page.getByRole('button', { name: 'Compose' }), COMPOSER_SHOWN));
      await page.getByRole('button', { name: 'Close' }).click();
      await row.waitFor();
      const client = await service.signedIn('alice');
      const { body } = await client.get('/v1/mailboxes/alice-inbox/messages');
      const message = body.results.find(({ subject }: { subject: string }) => subject === SUBJECT);
      const { thread, mailbox, id } = message;
      await client.send('PATCH', '/v1/mailboxes/messages', {
        body: { messages: [{ thread, mailbox, uid: id }], seen: false },
      });
      // The page learns of the change from the service. Without this wait the next tap could open
      // a row that still counts as read.
      await row.getByLabel('Unread').waitFor();
    }
    await close();
    const show = (kind: keyof typeof works) => `${median(works[kind]).toFixed()} ms`;
    return `an unread message ${show('unread')}, a read one ${show('read')}, the composer ${show('composer')}`;
  },
};

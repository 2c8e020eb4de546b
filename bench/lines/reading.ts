import { type Line, median } from '../measure';
import { openInbox } from '../openInbox';

const RUNS = 7;
const LETTER = 'Your mailbox is almost full';

/** Stored letters, as most are that somebody taps. */
export const line: Line = {
  title: 'From the tap to what was asked for, at a quarter of the processor',
  async measure(browser) {
    const { page, service, measure, close } = await openInbox(browser);
    const row = page.locator('[data-row="whole"]').filter({ hasText: LETTER }).first();
    const back = async () => {
      await page.getByRole('button', { name: 'Back' }).click();
      await row.waitFor();
    };
    const read = async () => {
      await row.click();
      // The letter's own page has taken the place of the grey bars.
      await page.locator('iframe').first().waitFor();
      await page.getByLabel('Loading message', { exact: true }).waitFor({ state: 'detached' });
    };
    const works: Record<'unread' | 'read' | 'composer', number[]> = { unread: [], read: [], composer: [] };
    for (let run = 0; run < RUNS; run++) {
      for (const kind of ['unread', 'read'] as const) {
        works[kind].push(await measure(read));
        await back();
      }
      works.composer.push(
        await measure(async () => {
          await page.getByRole('button', { name: 'Compose' }).click();
          await page.getByLabel('Subject').waitFor();
        }),
      );
      await page.getByRole('button', { name: 'Close' }).click();
      await row.waitFor();
      const client = await service.signedIn('alice');
      const { body } = await client.get('/v1/mailboxes/alice-inbox/messages');
      const message = body.results.find(({ subject }: { subject: string }) => subject === LETTER);
      const { thread, mailbox, id } = message;
      await client.send('PATCH', '/v1/mailboxes/messages', {
        body: { messages: [{ thread, mailbox, uid: id }], seen: false },
      });
      await row.getByLabel('Unread').waitFor();
    }
    await close();
    const show = (kind: keyof typeof works) => `${median(works[kind]).toFixed()} ms`;
    return `an unread letter ${show('unread')}, a read one ${show('read')}, the composer ${show('composer')}`;
  },
};

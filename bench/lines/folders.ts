/*
 * Measures in a browser whether the number of folders slows the inbox, once with few and once with
 * many. For each it opens the inbox, lets new messages arrive, and goes into a message and back,
 * several times over. The medians of both appear side by side.
 */
import type { Browser } from 'playwright-core';
import { type Line, median } from '../measure';
import { openInbox } from '../openInbox';

const RUNS = 7;
const ROW = '[data-row="whole"]';

async function measureWith(folders: number, browser: Browser) {
  const { page, service, measure, measureTap, close } = await openInbox(browser, folders);
  // The message that each run opens. Its row is also the sign that "Back" has brought the list
  // again.
  const row = page.locator(ROW).filter({ hasText: 'City Hall' }).first();
  const events: number[] = [];
  const backs: number[] = [];
  // The wheel turns what lies under the pointer, so the pointer must be over the list first.
  await page.mouse.move(200, 500);
  for (let run = 1; run <= RUNS; run++) {
    // A new message is visible only at the top of the list.
    await page.mouse.wheel(0, -10_000);
    // The number makes each subject new, so the row of an earlier run can't pass for the message
    // that has just been sent.
    const subject = `Lunch number ${run}`;
    events.push(
      await measure({ selector: ROW, text: subject }, () => {
        const from = { name: 'Dana Fox', address: 'dana@harbour.example' };
        return service.dev('POST', '/messages', { to: 'alice', from, subject, text: 'At noon?' });
      }),
    );
    await row.click();
    const back = page.getByRole('button', { name: 'Back' });
    await back.waitFor();
    // The button must be there before the measurement, or the time to open the message would count
    // as well.
    backs.push(await measureTap(back, { selector: ROW, text: 'City Hall' }));
  }
  await close();
  return { event: median(events), back: median(backs) };
}

/** What many folders cost while the user reads the inbox. */
export const line: Line = {
  title: 'With 10 and with 500 further folders, at a quarter of the processor',
  // One after the other, so that the two don't compete for the processor.
  async measure(browser) {
    const few = await measureWith(10, browser);
    const many = await measureWith(500, browser);
    const compare = (kind: 'event' | 'back') => `${few[kind].toFixed()} and ${many[kind].toFixed()} ms`;
    return `a message that arrives ${compare('event')}, "Back" ${compare('back')}`;
  },
};

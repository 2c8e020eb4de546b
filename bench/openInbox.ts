import type { Browser, Locator, Page } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { buildPage } from '../scripts/page.mjs';
import { startTestService, type TestService } from '../service/testing/client';
import { type Awaited, measureWait } from './measure';
import { FIRST_ROW, readMailOnce } from './readMailOnce';

/** Time for the application's idle tasks, so that they don't count for the next measurement. */
const REST_MS = 2000;

interface OpenInbox {
  page: Page;
  service: TestService;
  /**
   * The work of the main thread, at a quarter of the processor's speed, from an action until its result is visible.
   */
  measure: (awaited: Awaited, act: () => Promise<unknown>) => Promise<number>;
  measureTap: (target: Locator, awaited: Awaited) => Promise<number>;
  close: () => Promise<void>;
}

/** Opens the inbox of a user with this many more folders, on a new service, and waits until idle tasks are done. */
export async function openInbox(browser: Browser, folders = 0): Promise<OpenInbox> {
  const service = await startTestService({ webDir: await buildPage() });
  const client = await service.signedIn('alice');
  for (let folder = 1; folder <= folders; folder++) {
    await client.post('/v1/mailboxes', { path: `Folder ${folder}` });
  }
  const storageState = await readMailOnce(browser, service.url);
  const context = await browser.newContext({ ...PHONE, storageState });
  const page = await context.newPage();
  await page.goto(service.url);
  await page.getByText(FIRST_ROW).waitFor();
  const session = await context.newCDPSession(page);
  await page.waitForTimeout(REST_MS);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const measure = async (awaited: Awaited, act: () => Promise<unknown>) => {
    await page.waitForTimeout(REST_MS);
    return measureWait(browser, page, awaited, act);
  };
  return {
    page,
    service,
    measure,
    async measureTap(target, awaited) {
      // Finds the element before the measurement, so that the search doesn't count.
      await target.scrollIntoViewIfNeeded();
      const { x, y, width, height } = (await target.boundingBox())!;
      return measure(awaited, () => page.touchscreen.tap(x + width / 2, y + height / 2));
    },
    async close() {
      await context.close();
      await service.close();
    },
  };
}

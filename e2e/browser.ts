import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import { launchChromium, PHONE } from './chromium';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser?.close());

/** Opens an address in a new browser context of a phone's size. A failed test saves a picture of its page. */
export async function openPage(url: string, options: BrowserContextOptions = {}): Promise<Page> {
  // The headless shell lets a page copy texts only with this permission.
  const context = await browser.newContext({ ...PHONE, permissions: ['clipboard-write'], ...options });
  context.setDefaultTimeout(30_000);
  const page = await context.newPage();
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      await page.screenshot({ path: `.build/failures/${task.name.replace(/\W+/g, '-')}.png` });
    }
    await context.close();
  });
  await page.goto(url);
  return page;
}

import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import { launchChromium } from './chromium';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

/** Opens an address on a phone that nobody has used before. A failed test leaves a picture of its page. */
export async function openPage(url: string, options: BrowserContextOptions = {}): Promise<Page> {
  const phone = {
    viewport: { width: 392, height: 850 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
  };
  const context = await browser.newContext({ ...phone, ...options });
  context.setDefaultTimeout(15_000);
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

import type { Browser, Page } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { buildPage } from '../scripts/page.mjs';
import { startTestService, type TestService } from '../service/testing/client';
import { countWork } from './measure';
import { FIRST_ROW, readMailOnce } from './readMailOnce';

/** What the application does when it has time is done by then, and not counted for what comes next. */
const REST_MS = 2000;

export interface OpenInbox {
  page: Page;
  service: TestService;
  /** What the main thread works at a quarter of the processor while somebody waits for what they have asked for. */
  measure: (act: () => Promise<unknown>) => Promise<number>;
  close: () => Promise<void>;
}

/** The inbox of somebody with further folders, on a service of its own, once it has come to rest. */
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
  return {
    page,
    service,
    async measure(act) {
      await page.waitForTimeout(REST_MS);
      const getWork = await countWork(session);
      await act();
      return getWork();
    },
    async close() {
      await context.close();
      await service.close();
    },
  };
}

import type { Browser } from 'playwright-core';
import { PHONE } from '../../e2e/chromium';
import { countWork } from '../../e2e/countWork';
import { besideEmptyApplication, type Line, servePage } from '../measure';
import { FIRST_ROW, readMailOnce } from '../readMailOnce';

type StorageState = Awaited<ReturnType<typeof readMailOnce>>;

/** The application loads the first messages of the inbox in advance, but not those further down. */
const STORED = { subject: 'Your verification code', text: /482 913/ };
const FETCHED = { subject: 'Reservation HX42QZ', text: /your stay of two nights/ };

/** The work of the main thread from the tap on a row until the message can be read. */
async function measureTap(
  browser: Browser,
  url: string,
  storageState: StorageState,
  { subject, text }: typeof STORED,
): Promise<number> {
  const context = await browser.newContext({ ...PHONE, storageState });
  const page = await context.newPage();
  await page.goto(url);
  await page.getByText(FIRST_ROW).waitFor();
  await page.waitForLoadState('networkidle');
  const row = page.getByText(subject, { exact: true }).first();
  await row.scrollIntoViewIfNeeded();
  const getWork = await countWork(page);
  await row.click();
  await page.frameLocator('iframe[title="Message"]').getByText(text).waitFor();
  const work = await getWork();
  await context.close();
  return work;
}

export const line: Line = {
  title: 'Tap to the readable message',
  async measure(browser) {
    const url = await servePage();
    const storageState = await readMailOnce(browser, url);
    const measure = (message: typeof STORED) =>
      besideEmptyApplication(browser, () => measureTap(browser, url, storageState, message));
    return `stored, ${await measure(STORED)}; fetched, ${await measure(FETCHED)}`;
  },
};

import type { Browser, BrowserContext } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { ALICE } from '../service/seed/accounts';

export const FIRST_ROW = 'Key handover';

/** The data that a browser keeps for its pages. */
export type Memory = Awaited<ReturnType<BrowserContext['storageState']>>;

/** The stored data of a browser in which a user has read mail before. */
export async function readMailOnce(browser: Browser, url: string): Promise<Memory> {
  const noLock = { name: 'default/security_data', value: '{"isSecurityOptional":true}' };
  const origins = [{ origin: url, localStorage: [noLock] }];
  const context = await browser.newContext({ ...PHONE, storageState: { cookies: [], origins } });
  const page = await context.newPage();
  await page.goto(url);
  await page.getByLabel('Email address').fill(ALICE.address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').fill(ALICE.password);
  await page.keyboard.press('Enter');
  await page.getByText(FIRST_ROW).waitFor();
  const state = await context.storageState();
  await context.close();
  return state;
}

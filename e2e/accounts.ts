import type { Page } from 'playwright-core';
import type { Login } from '../service/testing/client';
import { control, enterCredentials, signIn } from './app';

export const profile = (page: Page) => page.getByRole('dialog', { name: 'Your profile' });

export async function openProfile(page: Page, address: string): Promise<void> {
  await page.getByRole('button', { name: 'Profile', exact: true }).click();
  await profile(page).getByText(address, { exact: true }).first().waitFor();
}

export async function addAccount(page: Page, login: Login): Promise<void> {
  await profile(page).getByRole('button', { name: 'Add new account' }).click();
  await profile(page).waitFor({ state: 'detached' });
  await page.getByText('Another account').click();
  await enterCredentials(page, login);
  await page.getByLabel('Your password').waitFor({ state: 'detached' });
}

/** Leaves the application and comes back to it, so that it asks the service for everything again. */
export async function comeBack(page: Page): Promise<void> {
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
}

/**
 * Returns a function that takes the phone into another time zone while the application is in the background. It can't
 * leave a zone that the test has given to `signIn`.
 */
export async function prepareJourney(page: Page): Promise<(timezoneId: string) => Promise<void>> {
  const device = await page.context().newCDPSession(page);
  return async (timezoneId) => {
    await device.send('Emulation.setTimezoneOverride', { timezoneId });
    await comeBack(page);
  };
}

/** Another device signs out the account on screen. Another account of this device takes its place. */
export async function loseAccount(page: Page, login: Login): Promise<void> {
  await control('POST', '/sessions/expire', { userId: `u_${login}`, refresh: 'refused' });
  await comeBack(page);
}

/** Opens the settings of the organisation, and the section of that name if there is one. */
export async function openSection(page: Page, name?: string): Promise<void> {
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByText('Settings', { exact: true }).click();
  await page.getByTestId('settings-segment-business').click();
  if (name) await page.getByRole('button', { name, exact: true }).click();
}

export async function openBusiness(login: Login, section?: string): Promise<Page> {
  const page = await signIn(login);
  await openSection(page, section);
  return page;
}

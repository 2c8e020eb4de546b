/*
 * Goes through the ways to confirm an action: password, PIN and fingerprint. begin prepares the
 * section by pressing its buttons in order and ends with `Verify`, and the section logs what the
 * caller receives, which getReports reads back as a list. The reports name the password even when
 * only a PIN or a finger was used, so they show where the password came from. Each call of begin
 * opens a new page with an empty list.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

/**
 * A locator searches only when it is used, so it can be built before the dialog exists.
 */
const pinPage = (page: Page) => page.getByRole('dialog', { name: 'Confirm with your PIN' });
const passwordSheet = (page: Page) => page.getByRole('dialog', { name: 'Delete account' });

async function begin(...steps: string[]): Promise<Page> {
  const page = await openGallery('verification');
  // The order counts: begin('Sign in', 'Set a PIN') presses `Sign in`, `Set a PIN` and then
  // `Verify`, so the state is complete before the question comes.
  for (const name of [...steps, 'Verify']) await page.getByRole('button', { name, exact: true }).click();
  return page;
}

/** The results that the caller received, in order. */
async function getReports(page: Page): Promise<string[]> {
  const messages = await page.consoleMessages();
  return messages.filter((message) => message.type() === 'info').map((message) => message.text());
}

async function enterPassword(page: Page, password: string): Promise<void> {
  await page.getByLabel('Account password').fill(password);
  await page.getByRole('button', { name: 'Submit' }).click();
}

test('without a PIN the account password is asked for, and handed out once the sheet has gone', async () => {
  const page = await begin('Sign in');
  await passwordSheet(page).waitFor();
  // A single blank counts as empty and gets a message of its own, different from that for a wrong
  // password.
  await enterPassword(page, ' ');
  await page.getByText('The field can not be empty').waitFor();
  await enterPassword(page, 'Harbour!78');
  await page.getByText('The password is incorrect. Please try again.').waitFor();
  await enterPassword(page, 'Harbour!77');
  await passwordSheet(page).waitFor({ state: 'detached' });
  await expect.poll(() => getReports(page)).toEqual(['verified Harbour!77']);
});

test('a PIN replaces the stored password; without a stored password the sheet asks for it', async () => {
  const page = await begin('Sign in and keep the password', 'Set a PIN');
  await pinPage(page).waitFor();
  // No button follows, because the fourth digit submits the PIN.
  await page.keyboard.type('2468');
  await expect.poll(() => getReports(page)).toEqual(['verified Harbour!77']);

  const other = await begin('Sign in', 'Set a PIN');
  await pinPage(other).waitFor();
  await other.keyboard.type('2468');
  // The PIN was right, but there is no kept password to hand out, so the sheet has to ask for it.
  await passwordSheet(other).waitFor();
  await other.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => getReports(other)).toEqual(['cancelled']);
});

test('after three wrong PINs only the password helps, however often the page is closed', async () => {
  const page = await begin('Sign in and keep the password', 'Set a PIN');
  const fail = async () => {
    // The digits may only be typed into an empty row. The wait at the end makes sure that the full
    // row has been cleared or the page has gone, before the next attempt starts.
    await page.getByLabel('0 of 4 digits').waitFor();
    await page.keyboard.type('1357');
    await page.getByLabel('4 of 4 digits').waitFor({ state: 'detached' });
  };
  await fail();
  await fail();
  // Two failures come before the page is closed and one after it. The third leads to the password
  // sheet only if the count survives the closing.
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Verify' }).click();
  await fail();
  for (const end of ['Cancel', 'Take it back']) {
    await passwordSheet(page).waitFor();
    expect(await pinPage(page).count()).toBe(0);
    // An open dialog can hide the buttons behind it from the accessibility tree, so hidden ones
    // are included. The click is then called on the element itself, because Playwright would
    // refuse a covered button.
    const button = page.getByRole('button', { name: end, exact: true, includeHidden: true });
    await button.evaluate((element: HTMLElement) => element.click());
    await passwordSheet(page).waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Verify' }).click();
  }
  await enterPassword(page, 'Harbour!77');
  // Three attempts end without a password, by `Close`, `Cancel` and `Take it back`, but only two
  // of them are reported as cancelled.
  await expect.poll(() => getReports(page)).toEqual(['cancelled', 'cancelled', 'verified Harbour!77']);
  // The right password clears the failures, so the PIN is offered again.
  await page.getByRole('button', { name: 'Verify' }).click();
  await pinPage(page).waitFor();
});

test('a fingerprint is enough, and the PIN is offered when the user cancels it', async () => {
  const page = await begin('Sign in and keep the password', 'Set a PIN', 'Turn on the fingerprint');
  await expect.poll(() => getReports(page)).toEqual(['verified Harbour!77']);
  expect(await page.evaluate(() => window.vorlixDevice?.biometricPrompts.at(-1))).toBe(
    'Confirm with your finger',
  );

  // The answer is set before `Verify` is pressed, so that the prompt finds it.
  await page.evaluate(() => window.vorlixDevice?.answerBiometrics('refuse'));
  await page.getByRole('button', { name: 'Verify' }).click();
  await page.getByText('Failed to confirm via Fingerprint').waitFor();
  await page.evaluate(() => window.vorlixDevice?.pressBack());
  await pinPage(page).waitFor();
});

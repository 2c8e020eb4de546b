/*
 * Checks the PIN lock from its setup to logging out, with the device's fingerprint reader, back
 * key and app state played by window.vorlixDevice. Most tests start from openLocked, which signs
 * in, writes a finished security record into localStorage and reloads, so that the application
 * starts locked. They then act on the pad and compare the screen with the stored record, which
 * carries the count of wrong PINs and the end of a block over a restart. Reloads stand for
 * restarts, and the page's clock is moved instead of waiting.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createPinVerifier } from '@/auth/lock/pin';
import type { StoredSecurityData } from '@/auth/types';
import type { Login } from '../service/testing/client';
import { control, enterCredentials, openApp, signIn } from './app';

const PIN = '2468';

const lockPage = (page: Page) => page.getByRole('dialog', { name: 'Enter PIN code' });
const title = (page: Page, text: string) => page.getByRole('heading', { name: text });
/**
 * A missing record reads as an empty object, so polls see undefined fields instead of an error,
 * and a removed record equals {}.
 */
const readSecurity = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('default/security_data') ?? '{}'));

/**
 * Clicks the pad's keys one after the other, so "2468" is four clicks. Tests that check the
 * keyboard type the digits instead.
 */
async function press(page: Page, digits: string): Promise<void> {
  for (const digit of digits) await page.getByRole('button', { name: digit, exact: true }).click();
}

/** Opens the application with a PIN that was set earlier, so it starts locked. */
async function openLocked(settings: Partial<StoredSecurityData> = {}, login: Login = 'bob'): Promise<Page> {
  const page = await signIn(login);
  // The settings come last and so win over the defaults. One that is undefined even removes its
  // field, because JSON.stringify leaves such fields out.
  const record = { pinCode: createPinVerifier(PIN), isSecuritySetupCompleted: true, ...settings };
  await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(record));
  // Set before the reload, because the lock may ask for the fingerprint as soon as it appears.
  await page.evaluate(() => window.vorlixDevice?.setBiometrics('TouchID'));
  await page.reload();
  await lockPage(page).waitFor();
  return page;
}

test('a first sign-in sets up a PIN and a fingerprint, and both open the application', async () => {
  const page = await openApp({ viewport: { width: 360, height: 640 } });
  await page.evaluate(() => window.vorlixDevice?.setBiometrics('TouchID'));
  await enterCredentials(page, 'bob');

  await title(page, 'Create a PIN code').waitFor();
  // The keys must stay where they are between the two steps, or a finger that types quickly would
  // miss them.
  const getKeyPlace = () => page.getByRole('button', { name: '1', exact: true }).boundingBox();
  const place = await getKeyPlace();
  // This first PIN is dropped by going back. Were it kept, the confirmation of the other PIN below
  // would fail.
  await press(page, '1111');
  await title(page, 'one more time').waitFor();
  expect(await getKeyPlace()).toEqual(place);
  // The value true says that the application used the back key itself.
  expect(await page.evaluate(() => window.vorlixDevice?.pressBack())).toBe(true);
  await title(page, 'Create a PIN code').waitFor();
  await press(page, PIN);
  await title(page, 'one more time').waitFor();
  await press(page, PIN);
  await page.getByText('PIN code confirmed!').waitFor();
  await page.getByRole('button', { name: 'Use Fingerprint' }).click();
  await expect.poll(async () => (await readSecurity(page)).biometryEnabled).toBe(true);
  await page.getByRole('button', { name: 'Use Fingerprint' }).waitFor({ state: 'detached' });

  await page.reload();
  await lockPage(page).waitFor();
  // No digit is pressed here: the fingerprint alone opens the lock.
  await lockPage(page).waitFor({ state: 'detached' });
  expect(await page.evaluate(() => window.vorlixDevice?.biometricPrompts)).toEqual([
    'Confirm access to application',
  ]);
  const stored = await page.evaluate(() => Object.values(localStorage).join('\n'));
  // The quotes limit the search to the PIN as a complete JSON string. The same four digits within
  // a time or a longer number don't count.
  expect(stored).not.toContain(`"${PIN}"`);
});

test('the application locks when the user comes back, and nothing behind the lock can be reached', async () => {
  const page = await openLocked({ lockTime: 'immediate' });
  await page.keyboard.type(PIN);
  await lockPage(page).waitFor({ state: 'detached' });

  // The button is looked up by its attribute and not by its role, since it has to be found while
  // it lies behind the lock, too. One inert ancestor is enough to make it unreachable.
  const isReachable = () =>
    page.locator('[aria-label="Profile"]').evaluate((button) => button.closest('[inert]') === null);
  await expect.poll(isReachable).toBe(true);
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
  await lockPage(page).waitFor();
  expect(await isReachable()).toBe(false);
  // Fourteen steps are more than the pad has digits, so focus would have left the lock if it
  // could.
  for (let count = 0; count < 14; count++) await page.keyboard.press('Tab');
  expect(await lockPage(page).evaluate((lock) => lock.contains(document.activeElement))).toBe(true);
  await press(page, PIN);
  await lockPage(page).waitFor({ state: 'detached' });
});

test('a cancelled fingerprint leaves the pad, whose key asks again', async () => {
  const page = await openLocked({ biometryEnabled: true, biometryType: 'TouchID' });
  // The cancelled answer holds for the prompt that the lock shows by itself. The one asked for
  // with the key succeeds again.
  await page.evaluate(() => window.vorlixDevice?.answerBiometrics('cancel'));
  const prompts = () => page.evaluate(() => window.vorlixDevice?.biometricPrompts.length);
  await expect.poll(prompts).toBe(1);
  await page.getByRole('button', { name: 'Fingerprint' }).click();
  await lockPage(page).waitFor({ state: 'detached' });
});

test('the fifth wrong PIN blocks the pad for a quarter of an hour, also over a restart', async () => {
  const page = await openLocked();
  for (let count = 1; count <= 5; count++) {
    // The pad must be empty before the next attempt, or new digits would mix with those of the
    // last one.
    await expect.poll(() => page.getByLabel('0 of 4 digits').count()).toBe(1);
    await press(page, '1357');
    // Waiting for the stored count also makes sure that the reload after the fourth attempt
    // doesn't come before it is written.
    await expect.poll(async () => (await readSecurity(page)).failedAttempts).toBe(count);
    // If the count were lost in a restart, the fifth attempt would be stored as 1 and the block
    // would not come.
    if (count === 4) {
      await page.reload();
      await lockPage(page).waitFor();
    }
  }
  await title(page, 'Access blocked').waitFor();
  await page.getByText('Too many attempts. Try again in 15 min').waitFor();
  expect(await page.getByRole('button', { name: '1', exact: true }).count()).toBe(0);

  await page.reload();
  await title(page, 'Access blocked').waitFor();
  // The device's clock was a day ahead, and the user corrects it.
  const { blockUntil: wrongEnd } = await readSecurity(page);
  // Sets the clock to 24 hours before the stored end. Left alone, the block would now last a day;
  // it has to be cut to 15 minutes from the new time.
  await page.clock.setSystemTime(wrongEnd - 86_400_000);
  await expect.poll(async () => (await readSecurity(page)).blockUntil).toBeLessThan(wrongEnd);
  await page.getByText('Too many attempts. Try again in 15 min').waitFor();

  const { blockUntil } = await readSecurity(page);
  await page.clock.setSystemTime(blockUntil - 60_000);
  // The clock runs on after it is set, so anything from 60 down to 50 seconds is accepted.
  await page.getByText(/Try again in (60|5\d) sec/).waitFor();
  await page.clock.setSystemTime(blockUntil);
  await title(page, 'Enter PIN code').waitFor();
  await press(page, PIN);
  await lockPage(page).waitFor({ state: 'detached' });
});

test('wrong PINs for secured mail count like those at the lock', async () => {
  const page = await openLocked({}, 'alice');
  await press(page, PIN);
  await lockPage(page).waitFor({ state: 'detached' });
  await page.getByText('Key handover', { exact: true }).first().click();
  await page.getByRole('dialog', { name: 'Verify your identity' }).waitFor();
  // The correct PIN at the lock came first, and counting starts at 1 here.
  for (let count = 1; count <= 5; count++) {
    await expect.poll(() => page.getByLabel('0 of 4 digits').count()).toBe(1);
    await press(page, '1357');
    await expect.poll(async () => (await readSecurity(page)).failedAttempts).toBe(count);
  }
  await title(page, 'Access blocked').first().waitFor();
});

test('a PIN stored by an older version locks, and no new one is asked for after it', async () => {
  // The record holds the bare digits instead of a verifier, and has no field for a completed
  // setup.
  const page = await openLocked({ pinCode: PIN, isSecuritySetupCompleted: undefined });
  await press(page, PIN);
  await lockPage(page).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Profile', exact: true }).waitFor();
});

test('a user who can’t unlock can log out, and the lock goes with the last account', async () => {
  const page = await openLocked();
  // Holding the answer back keeps "Logging out…" on the screen long enough to be seen. Deleting
  // the rules lets the request finish.
  await control('POST', '/rules', { path: '/v1/auth/logout', hold: true });
  await page.getByRole('button', { name: 'Log out', exact: true }).click();
  // This name differs from the one before in a single capital letter, and the exact match tells
  // the two apart.
  await page.getByRole('button', { name: 'Log Out', exact: true }).click();
  await lockPage(page).getByText('Logging out…').waitFor();
  await control('DELETE', '/rules');
  await page.getByLabel('Email address').waitFor();
  expect(await readSecurity(page)).toEqual({});
  const { sessions } = await control<{ sessions: object[] }>('GET', '/state?user=u_bob');
  expect(sessions).toEqual([expect.objectContaining({ state: 'ended' })]);
});

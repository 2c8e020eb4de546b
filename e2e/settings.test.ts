/*
 * Follows a user through the settings pages and checks both the screen and what the service has
 * stored or received. Most tests first reach a page, then install a rule that refuses, drops or
 * holds a request, act, and see which value remains. Held requests stay open until the rules are
 * deleted, so a test decides what is on screen when the answer arrives. The tests with two
 * accounts rely on bob being signed in first and alice second.
 */
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { loseAccount, openProfile, profile } from './accounts';
import { control, signIn } from './app';
import { findNameless } from './nameless';
import {
  countSent,
  expectToggle,
  getToggle,
  openForSecond,
  openSettings,
  PATCH,
  readProfile,
  refuse,
  vanish,
} from './settings';

describe('the switch of the Security Helper', () => {
  test.each([
    ['refuses', refuse],
    ['is gone', vanish],
  ])('goes back when the service %s', async (_case, rule) => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Privacy & Security');
    await expectToggle(page, 'Security Helper', true);
    await control('POST', '/rules', rule);
    await getToggle(page, 'Security Helper').click();
    // Not an exact count, because the browser may repeat a dropped request by itself. Waiting for
    // it proves that the switch went back after a request, and not because the click did nothing.
    await expect.poll(() => countSent(PATCH)).toBeGreaterThan(0);
    await page.getByText('Failed to update Security Helper. Please try again.').waitFor();
    await expectToggle(page, 'Security Helper', true);
  });

  test('shows its change before a slow service answers, and leaves the next account unchanged', async () => {
    const page = await openForSecond('Privacy & Security');
    // Keeps the method and path of `refuse` but takes away its status 500, so the change is only
    // held back, not refused.
    await control('POST', '/rules', { ...refuse, status: undefined, hold: true });
    await getToggle(page, 'Security Helper').click();
    await expectToggle(page, 'Security Helper', false);
    await expect.poll(() => countSent(PATCH)).toBe(1);
    // The held change belongs to alice. Bob's page must be open before the rules are deleted, so
    // that the late answer meets another account on screen; the switch and the stored profile must
    // then both still have bob's earlier value.
    await loseAccount(page, 'alice');
    await openSettings(page, 'bob', 'Privacy & Security');
    const before = (await readProfile('bob')).securityHelperEnabled as boolean;
    await control('DELETE', '/rules');
    await expectToggle(page, 'Security Helper', before);
    expect((await readProfile('bob')).securityHelperEnabled).toBe(before);
  });
});

test('the PIN is set, keeps the fingerprint and the delay of the lock, and is removed only with the PIN or password', async () => {
  const press = async (page: Page, digits: string) => {
    // One press is awaited before the next, which keeps the digits in order.
    for (const digit of digits) await page.getByRole('button', { name: digit, exact: true }).click();
  };
  const page = await openForSecond('Privacy & Security', 'PIN & Biometrics');
  await page.evaluate(() => window.vorlixDevice?.setBiometrics('TouchID'));
  await getToggle(page, 'PIN Code').click();
  await page.getByRole('heading', { name: 'Create a PIN code' }).waitFor();
  await press(page, '2468');
  await page.getByRole('heading', { name: 'one more time' }).waitFor();
  await press(page, '2468');
  await expectToggle(page, 'PIN Code', true);

  // The cancelled answer serves one prompt only: the first click leaves the switch off after
  // prompt 1, and the second click turns it on after prompt 2 without a new answer being set.
  await page.evaluate(() => window.vorlixDevice?.answerBiometrics('cancel'));
  await getToggle(page, 'Fingerprint').click();
  const countPrompts = () => page.evaluate(() => window.vorlixDevice?.biometricPrompts.length);
  await expect.poll(countPrompts).toBe(1);
  await expectToggle(page, 'Fingerprint', false);
  await getToggle(page, 'Fingerprint').click();
  await expectToggle(page, 'Fingerprint', true);
  expect(await countPrompts()).toBe(2);
  await page.getByRole('button', { name: /Lock time/ }).click();
  await page.getByRole('radio', { name: '5 minutes', exact: true }).click();
  await page.getByRole('button', { name: /Lock time.*5 minutes/ }).waitFor();

  // Only starts the removal. What it opens depends on the tries so far: the sheet for the PIN, or
  // after three wrong ones the sheet for the password.
  const disable = async () => {
    await getToggle(page, 'PIN Code').click();
    await page.getByRole('button', { name: 'Disable' }).click();
  };
  await disable();
  await page.getByRole('dialog', { name: 'Enter PIN code' }).waitFor();
  for (let tries = 0; tries < 3; tries += 1) {
    // The next try may start only when the field is empty again; otherwise its first digits could
    // fall into the previous try and fewer than three would count.
    await page.getByLabel('0 of 4 digits').waitFor();
    await press(page, '1357');
  }
  // After three wrong PINs only the password is accepted, so that PINs can't be guessed.
  const passwordSheet = page.getByRole('dialog', { name: 'Disable PIN code?' });
  // Cancelling must neither remove the PIN nor give new tries: the next `disable()` leads straight
  // to the password, without asking for the PIN.
  await passwordSheet.getByRole('button', { name: 'Cancel' }).click();
  await passwordSheet.waitFor({ state: 'detached' });
  await expectToggle(page, 'PIN Code', true);
  await disable();
  // It asks for the first account's password: anyone holding the phone could have added the account on screen.
  await passwordSheet.getByText(`Enter the password of ${ACCOUNTS.bob.address}`).waitFor();
  const enter = async (password: string) => {
    await passwordSheet.getByLabel('Account password').fill(password);
    await passwordSheet.getByRole('button', { name: 'Submit' }).click();
  };
  // Alice's account is the one on screen, so her password is correct for it and still has to be
  // turned down here.
  await enter(ACCOUNTS.alice.password);
  await passwordSheet.getByText('The password is incorrect. Please try again.').waitFor();
  await enter(ACCOUNTS.bob.password);
  await expectToggle(page, 'PIN Code', false);
  // The fingerprint can't outlive the PIN: its switch leaves the page together with it.
  await getToggle(page, 'Fingerprint').waitFor({ state: 'detached' });
});

test('pages that open before the profile has loaded change nothing, and show it later', async () => {
  // Installed before the sign-in and without a limit of times, so that no profile can arrive
  // before the rules are deleted, whichever page asks for it.
  await control('POST', '/rules', { method: 'GET', path: '/v1/users/profile', hold: true });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'System preferences');
  await page.getByLabel('24-hours time format: loading').click();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Account' }).click();
  const name = page.getByLabel('Visible name');
  // Focusing the field and leaving it by Tab is enough to start a save in a field that saves on
  // leaving. Here the name is still empty, so such a save would overwrite the real one.
  await name.focus();
  await page.keyboard.press('Tab');
  await control('DELETE', '/rules');
  await expect.poll(() => name.inputValue()).toBe('Alice Hart');
  // Counted after the name has appeared, so it covers the tap on the loading switch, the visit to
  // the name field and the arrival of the profile.
  expect(await countSent(PATCH)).toBe(0);
});

test('the second tap of a double tap on a row presses nothing on its page', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice');
  // Measured once, before the first tap: the second one must hit the same point of the screen,
  // where the new page now lies over the row.
  const row = (await page.getByRole('button', { name: 'Active sessions' }).boundingBox())!;
  const tap = () => page.touchscreen.tap(row.x + row.width / 2, row.y + row.height / 2);
  await tap();
  await page.getByText('Other active sessions').waitFor();
  await tap();
  // A single Back has to lead to the settings. Had the second tap opened something on the page,
  // this step would only close that.
  await page.getByRole('button', { name: 'Back' }).last().click();
  await page.getByRole('heading', { name: 'Settings', exact: true }).waitFor();
});

test('an owner finds the organisation’s pages beside the personal ones', async () => {
  const page = await signIn('olivia');
  await openProfile(page, 'olivia@acme.example');
  await profile(page).getByRole('button', { name: 'My organization' }).click();
  await page.getByRole('button', { name: 'Billing' }).waitFor();
  await page.getByRole('tab', { name: 'Personal' }).click();
  await page.getByRole('button', { name: 'System preferences' }).waitFor();
  await page.getByRole('button', { name: 'Billing' }).waitFor({ state: 'detached' });
});

test('a keyboard alone reaches every page, and every control there has a name', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice');
  await page.getByRole('button', { name: 'Account' }).waitFor();
  expect(await findNameless(page)).toEqual([]);
  // The name of the row, then the heading of its page. They are listed separately because the
  // heading is matched exactly, including capitals: 'System preferences' opens 'System
  // Preferences'.
  for (const [row, heading] of [
    ['Account', 'Account'],
    ['System preferences', 'System Preferences'],
    ['Privacy & Security', 'Privacy & Security'],
    ['Active sessions', 'Active sessions'],
  ] as const) {
    const link = page.getByRole('button', { name: row });
    await link.focus();
    await page.keyboard.press('Enter');
    await page.getByRole('heading', { name: heading, exact: true }).waitFor();
    expect(await findNameless(page)).toEqual([]);
    await page.getByRole('button', { name: 'Back' }).press('Enter');
    // After Back the focus must return to the row that opened the page, or a keyboard user would
    // have to start from the top each time. Polled, since the focus may move only once the page
    // has closed.
    await expect.poll(() => link.evaluate((element) => element === document.activeElement)).toBe(true);
  }
});

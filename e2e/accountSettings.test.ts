/*
 * Drives the Account page of the settings: the visible name, the password and the deletion of the
 * account. The tests act in the page but look for the outcome in the service too: `readProfile`, a
 * new sign-in or the service's state tell what was stored, and `countSent` tells which requests
 * were made. Failures are arranged with rules through `control`, which must be in place before the
 * action that they should hit. Tests that begin with `openForSecond` have Bob's account beside
 * Alice's, to show what becomes of it when Alice's goes.
 */
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { sha256Hex } from '../service/keys';
import { ACCOUNTS } from '../service/testing/client';
import { comeBack, loseAccount, openProfile, profile } from './accounts';
import { control, service, signIn } from './app';
import { countSent, openForSecond, openSettings, PATCH, readProfile, refuse } from './settings';

describe('the account', () => {
  test('is renamed, and gets a new password, with which it signs in again', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await page.getByLabel('Visible name').fill('Alice Winter');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await readProfile('alice')).name).toBe('Alice Winter');

    await page.getByRole('button', { name: 'Change password' }).click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    const submit = sheet.getByRole('button', { name: 'Change password' });
    await sheet.getByLabel('Current password').fill('wrong');
    await sheet.getByLabel('New password').fill('short');
    await sheet.getByText('Password is too short').waitFor();
    // The length of the new password alone keeps the button disabled; whether the current one is
    // right isn't known until the form is sent.
    expect(await submit.isEnabled()).toBe(false);
    await sheet.getByLabel('New password').fill('Fresh#2025');
    await submit.click();
    await sheet.getByText(/^Failed to change password/).waitFor();
    // A wrong current password must stop the change before the request that would set the new one.
    expect(await countSent('POST /v1/auth/recovery')).toBe(0);
    // The new password is still in its field after the failure, so only the current one is
    // corrected.
    await sheet.getByLabel('Current password').fill(ACCOUNTS.alice.password);
    await page.keyboard.press('Enter');
    await sheet.getByLabel('New password').press('Enter');
    await page.getByText('Password has been changed successfully').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    await sheet.waitFor({ state: 'detached' });
    // A separate client signs in, so this proves the change in the service and not just the
    // message in the page. The service takes the SHA-256 hash of the password, not its text.
    expect((await service.client().signIn('alice', { password: sha256Hex('Fresh#2025') })).status).toBe(200);
  });

  // Fills in valid values and sends them, but doesn't wait for an outcome: each caller has
  // arranged a different one.
  const submitPassword = async (page: Page) => {
    await page.getByRole('button', { name: 'Change password' }).click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    await sheet.getByLabel('Current password').fill(ACCOUNTS.alice.password);
    await sheet.getByLabel('New password').fill('Fresh#2025');
    await sheet.getByRole('button', { name: 'Change password' }).click();
    return sheet;
  };

  test('says that the result of a password change is unknown, and later that it has succeeded', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    // With `after`, the service carries out the change and only its answer is lost, so the page
    // can't tell success from failure.
    await control('POST', '/rules', { path: '/v1/auth/recovery$', after: true, drop: true });
    // Reading the profile fails as well; otherwise the page could find out at once that the change
    // went through.
    await control('POST', '/rules', { path: '/v1/users/profile', drop: true });
    const sheet = await submitPassword(page);
    await sheet.getByText("We can't tell yet whether your password was changed.").waitFor();
    // Nothing is submitted again: once the service answers, the page has to find out the result by
    // itself.
    await control('DELETE', '/rules');
    await page.getByText('Password has been changed successfully').waitFor();
    await sheet.waitFor({ state: 'detached' });
  });

  test('closes its captcha when it is signed out, and keeps its password', async () => {
    const page = await openForSecond('Account');
    // Kept for the comparison at the end: the same value afterwards shows that the password change
    // didn't go through.
    const { encryptedSeedPhrase } = await readProfile('alice');
    // Must come before the form is sent, so that the change halts at the captcha and the account
    // is lost in the middle of it.
    await control('POST', '/identity', { challenge: 'captcha' });
    await submitPassword(page);
    const question = page.getByRole('button', { name: 'Close verification' });
    await question.waitFor();
    await loseAccount(page, 'alice');
    await page.getByText('alice@vorlix.example was signed out').waitFor();
    await question.waitFor({ state: 'detached' });
    expect((await readProfile('alice')).encryptedSeedPhrase).toBe(encryptedSeedPhrase);
  });

  test('keeps the name that another device has given it while the page was open here', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    const name = page.getByLabel('Visible name');
    await name.fill('Alice Winter');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await readProfile('alice')).name).toBe('Alice Winter');
    const elsewhere = await service.signedIn('alice');
    // Renames the account from a second client, returns to the page and waits until the field
    // shows the new name.
    const follow = async (given: string) => {
      await elsewhere.send('PATCH', '/v1/users/profile', { body: { name: given } });
      await comeBack(page);
      await expect.poll(() => name.inputValue()).toBe(given);
    };
    await follow('Alice Summer');
    // Typed and taken back: nothing is changed here.
    await name.fill('Alice Summer!');
    await name.fill('Alice Summer');
    await page.keyboard.press('Enter');
    await follow('Alice Autumn');
    // Leaving the page while the field has the focus must not save, as nothing was typed since the
    // last name arrived.
    await name.focus();
    await page.getByRole('button', { name: 'Back' }).click();
    await name.waitFor({ state: 'detached' });
    // The page sent one, for Alice Winter, and the second client two, for Alice Summer and Alice
    // Autumn. A fourth would mean that the page had saved a name nobody changed here.
    expect(await countSent(PATCH)).toBe(3);
  });

  test('keeps a name that failed to save in the field until it is saved', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await control('POST', '/rules', refuse);
    const name = page.getByLabel('Visible name');
    await name.fill('Alice Winter');
    // Goes back without pressing Enter: leaving the page is what tries to save the name, and the
    // rule makes that fail.
    await page.evaluate(() => window.vorlixDevice?.pressBack());
    await page.getByText('Failed to update visible name. Please try again.').waitFor();
    await page.getByRole('button', { name: 'Account' }).click();
    // The page was left and opened again, so the typed name has outlived the field that held it.
    expect(await name.inputValue()).toBe('Alice Winter');
    await control('DELETE', '/rules');
    await name.press('Enter');
    await expect.poll(async () => (await readProfile('alice')).name).toBe('Alice Winter');
  });

  test('may have no name, and then shows its address alone', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await page.getByLabel('Visible name').fill('');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await readProfile('alice')).name).toBe('');
    // Goes back twice, first to the settings and then to the mail; the strings only name these
    // places.
    for (const _ of ['settings', 'mail']) await page.evaluate(() => window.vorlixDevice?.pressBack());
    await openProfile(page, 'alice@vorlix.example');
    await profile(page).getByText('alice@vorlix.example', { exact: true }).first().waitFor();
    // The part before the @ must not stand in for the missing name. With `exact`, the full address
    // doesn't count as a match.
    expect(await profile(page).getByText('alice', { exact: true }).count()).toBe(0);
  });

  test('opens the change of its password from a link in a message', async () => {
    const page = await signIn('alice');
    const from = { name: 'Vorlix Mail', address: 'security@vorlix.example' };
    const html = '<p>Was this you? <a href="https://vorlix.example/app">Change password</a></p>';
    await control('POST', '/messages', { to: 'alice', from, subject: 'New sign-in', html });
    await page.getByText('New sign-in').click();
    // The message is shown in a frame of its own, which locators of the page don't search.
    await page.locator('iframe[title="Message"]').contentFrame().getByText('Change password').click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    await sheet.getByRole('button', { name: 'Forgot password?' }).click();
    await page.getByRole('dialog', { name: 'Account recovery' }).waitFor();
    // The recovery takes the place of the sheet instead of lying above it, so one Escape is enough
    // to close all dialogs.
    expect(await sheet.count()).toBe(0);
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    // The link opened the settings on top of the message, so going back must lead to the message
    // again.
    await page.getByRole('button', { name: 'Back' }).click();
    await page.locator('iframe[title="Message"]').waitFor();
  });

  test('is deleted after two confirmations, and the other account stays', async () => {
    const page = await openForSecond('Account');
    await page.getByRole('button', { name: 'Delete account' }).click();
    const confirmation = page.getByRole('dialog', { name: 'Account deleting' });
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    // Cancels only the question for the password. The confirmation beneath stays open, so Delete
    // can be clicked again right away.
    await page.getByRole('button', { name: 'Cancel' }).click();
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    // The rule holds for one request: the first attempt fails, and the second passes without the
    // rule being removed.
    await control('POST', '/rules', { method: 'DELETE', path: '/v1/users/profile', times: 1, status: 500 });
    await page.getByLabel('Account password').fill(ACCOUNTS.alice.password);
    await page.keyboard.press('Enter');
    await page.getByText('Failed to delete account. Please try again.').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();

    // After a failure both confirmations are asked for again, including the password.
    await page.getByRole('button', { name: 'Delete account' }).click();
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    await page.getByLabel('Account password').fill(ACCOUNTS.alice.password);
    await page.keyboard.press('Enter');
    await openProfile(page, ACCOUNTS.bob.address);
    await profile(page).getByRole('button', { name: 'Add new account' }).waitFor();
    // The service no longer knows Alice but still knows Bob, so the deletion has hit the right
    // account alone.
    expect((await service.dev('GET', '/state?user=u_alice')).status).toBe(404);
    expect((await service.dev('GET', '/state?user=u_bob')).status).toBe(200);
  });

  test('that takes the screen while the deletion of another one is being confirmed isn’t deleted', async () => {
    const page = await openForSecond('Account');
    await page.getByRole('button', { name: 'Delete account' }).click();
    await page
      .getByRole('dialog', { name: 'Account deleting' })
      .getByRole('button', { name: 'Delete' })
      .click();
    // The password is typed but not sent. When Alice's account goes, Bob's takes the screen, and a
    // dialog left open would then ask about his.
    await page.getByLabel('Account password').fill(ACCOUNTS.alice.password);
    await loseAccount(page, 'alice');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await openProfile(page, ACCOUNTS.bob.address);
    // Checks the requests and not only the screen, since a deletion sent for either account would
    // be wrong here.
    expect(await countSent('DELETE /v1/users/profile')).toBe(0);
  });
});

/*
 * Drives the two-factor switch through its dialogs, from the account password to the sheet with
 * the key and the field for the code. The tests play the authenticator themselves: they read the
 * key and turn it into a code with totpCode. Results are checked on the switch and, in several
 * tests, also in the profile that the service keeps. Rules that hold a request fix the moment at
 * which the user goes back or the account is lost. They have to be set before the click that sends
 * the request.
 */
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { createPinVerifier } from '@/auth/lock/pin';
import { ACCOUNTS } from '../service/testing/client';
import { totpCode } from '../service/world/totp';
import { comeBack, loseAccount } from './accounts';
import { control, service, signIn } from './app';
import { countSent, expectToggle, getToggle, openForSecond, openSettings, readProfile } from './settings';

describe('two-factor sign-in', () => {
  // The password is Alice's unless the test gives another, as it does after a change on a second
  // device.
  const givePassword = async (page: Page, password: string = ACCOUNTS.alice.password) => {
    await page.getByLabel('Account password').fill(password);
    await page.getByRole('button', { name: 'Submit' }).click();
  };
  /** Replaces the text of the field, which keeps the focus after a refusal. */
  const typeAnew = async (page: Page, text: string) => {
    // The keys go to whatever has the focus, so the test fails if the field has lost it. Without
    // selecting everything first, the new text would be added to the refused one.
    await page.keyboard.press('ControlOrMeta+A');
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
  };
  const NAME = 'Two-factor Authentication';

  test('is set up with a key and a code, renamed, and removed', async () => {
    const page = await signIn('alice');
    // The device's clock is wrong. The service would reject a signature with this time as too old or too new.
    await page.clock.setSystemTime(Date.now() + 360_000);
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    // The device knows the password since the sign-in. It still asks, because no app lock proves who is using it.
    await page.getByLabel('Account password').fill('wrong');
    await page.keyboard.press('Enter');
    await page.getByText('The password is incorrect. Please try again.').waitFor();
    // Password managers need the user name in the form.
    expect(await page.locator('form [autocomplete="username"]').inputValue()).toBe(ACCOUNTS.alice.address);
    await typeAnew(page, ACCOUNTS.alice.password);
    const sheet = page.getByRole('dialog', { name: 'Turn on 2FA' });
    await sheet.getByRole('button', { name: 'Copy code' }).click();
    await sheet.getByText('Copied!').waitFor();
    const secret = await page.evaluate(() => window.vorlixDevice!.getClipboard());
    // The user goes to the authenticator application. On the return the profile is read again.
    await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
    await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
    await sheet.getByText(secret).waitFor();
    await sheet.getByRole('button', { name: 'Submit' }).click();

    const code = page.getByRole('dialog', { name: 'Verify code' });
    // Going back and forth once shows that the sheet is still usable and leads to the code again.
    await code.getByRole('button', { name: 'Back' }).click();
    await sheet.getByRole('button', { name: 'Submit' }).click();
    // The code is made with the clock of the test. The clock of the page is six minutes ahead and
    // would give the code of another time.
    const right = totpCode(secret, Date.now());
    // The wrong code must never be right by chance, so 111111 takes over when the right one is
    // 000000.
    await code.getByLabel('Code of 6 digits').fill(right === '000000' ? '111111' : '000000');
    await page.keyboard.press('Enter');
    await code.getByText('The code is incorrect').waitFor();
    await typeAnew(page, right);
    await page.getByRole('dialog', { name: '2FA is enabled' }).getByRole('button', { name: 'Close' }).click();
    await expectToggle(page, NAME, true);

    const name = page.getByLabel('Authenticator App');
    await expect.poll(() => name.inputValue()).toBe('Google Authenticator');
    // Typed key by key, so the field passes through unfinished names before the application goes
    // to the background.
    await name.fill('');
    await name.pressSequentially('Work phone');
    // The phone may end the application in the background at any moment.
    await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
    // No button saves the name. Going to the background has to be enough for it to reach the
    // service.
    await expect.poll(async () => (await readProfile('alice')).authenticatorApp).toBe('Work phone');
    await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
    // The return must not put the earlier name back into the field.
    await expect.poll(() => name.inputValue()).toBe('Work phone');

    await getToggle(page, NAME).click();
    await givePassword(page);
    await expectToggle(page, NAME, false);
    await name.waitFor({ state: 'detached' });
    await expect.poll(async () => (await readProfile('alice')).required2fa).toBe(false);
  });

  // Each case leaves the set-up at a different step before a code is accepted. It starts with the
  // password dialog open and needn't wait for its last dialog to close, since the common part
  // below does that.
  test.each([
    ['the password is not given', async (page: Page) => page.getByRole('button', { name: 'Cancel' }).click()],
    [
      'the service gives no key',
      async (page: Page) => {
        // Set before the password is given, because that step asks the service for the key.
        await control('POST', '/rules', { path: '/v1/auth/2fa/totp', status: 500 });
        await givePassword(page);
      },
    ],
    [
      'the key is left alone',
      async (page: Page) => {
        await givePassword(page);
        await page
          .getByRole('dialog', { name: 'Turn on 2FA' })
          .getByRole('button', { name: 'Cancel' })
          .click();
      },
    ],
    [
      'no code is typed',
      async (page: Page) => {
        await givePassword(page);
        const sheet = page.getByRole('dialog', { name: 'Turn on 2FA' });
        await sheet.getByRole('button', { name: 'Submit' }).click();
        await page.getByLabel('Code of 6 digits').waitFor();
        // Escape goes to the dialog on top, so the field for the code has to be there first.
        // Otherwise the key would close it instead.
        await page.keyboard.press('Escape');
      },
    ],
  ])('stays off when %s', async (_case, leave) => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    await leave(page);
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await expectToggle(page, NAME, false);
    // The next attempt has to begin with the password again, not in the middle of the one that was
    // left.
    await getToggle(page, NAME).click();
    await page.getByLabel('Account password').waitFor();
  });

  test('still shows its key when the user comes back from the authenticator', async () => {
    const set = { timezone: 'Asia/Tokyo', timezoneAuto: true };
    await control('POST', '/records', { kind: 'user', id: 'u_alice', set });
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    await givePassword(page);
    const sheet = page.getByRole('dialog', { name: 'Turn on 2FA' });
    // Finds the key by its form: 32 characters of the Base32 alphabet. A new key would be a
    // different text, so finding this one again later shows that the sheet has kept it.
    const key = await sheet.getByText(/^[A-Z2-7]{32}$/).innerText();
    // The wait begins before the return and is awaited after it. Begun later, it could miss the
    // response.
    const answer = page.waitForResponse(/users\/profile/);
    await comeBack(page);
    await (await answer).finished();
    // The response has arrived, but the page may not have reacted to it yet. Without this pause,
    // the count could be read before the sheet had a chance to change.
    await page.waitForTimeout(300);
    expect(await sheet.getByText(key).count()).toBe(1);
  });

  test('closes its steps when the code was right, even if the user has gone back meanwhile', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    await givePassword(page);
    const sheet = page.getByRole('dialog', { name: 'Turn on 2FA' });
    await sheet.getByRole('button', { name: 'Copy code' }).click();
    const secret = await page.evaluate(() => window.vorlixDevice!.getClipboard());
    await sheet.getByRole('button', { name: 'Submit' }).click();
    // The key is already there, so the rule concerns only the PUT with the code. Its answer stays
    // out while the user presses Back, until the rules are deleted.
    await control('POST', '/rules', { method: 'PUT', path: '/v1/auth/2fa/totp', hold: true });
    const code = page.getByRole('dialog', { name: 'Verify code' });
    await code.getByLabel('Code of 6 digits').fill(totpCode(secret, Date.now()));
    await code.getByRole('button', { name: 'Submit' }).click();
    await code.getByRole('button', { name: 'Back' }).click();
    await sheet.waitFor();
    await control('DELETE', '/rules');
    // The sheet was on screen again when the answer came. The success still has to lead on to the
    // last dialog.
    await page.getByRole('dialog', { name: '2FA is enabled' }).getByRole('button', { name: 'Close' }).click();
    await expectToggle(page, NAME, true);
  });

  test('asks for the password when another device has changed it', async () => {
    const page = await signIn('alice');
    // After the page has signed in, a second client turns 2FA on and then changes the password by
    // recovery. The page knows of neither, and its password is out of date.
    const elsewhere = await service.signedIn('alice');
    const { secret } = (await elsewhere.post('/v1/auth/2fa/totp')).body;
    const token = totpCode(secret, Date.now());
    await elsewhere.send('PUT', '/v1/auth/2fa/totp', { body: { token, keepRequired2fa: true } });
    const change = buildRecoveryRequest({ username: 'alice' }, ACCOUNTS.alice.phrase, 'Fresh#2025');
    await elsewhere.post('/v1/auth/recovery', change, await elsewhere.ticket());

    // Writes an app lock with a PIN straight into the storage. The page reads it only when it
    // starts, hence the reload.
    const lock = { pinCode: createPinVerifier('2468'), isSecuritySetupCompleted: true };
    await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(lock));
    await page.reload();
    const givePin = async () => {
      // The PIN is asked for twice, after the reload and before 2FA is turned off, so the pattern
      // allows for two names of the dialog.
      await page.getByRole('dialog', { name: /PIN code|2FA/ }).waitFor();
      await page.keyboard.type('2468');
    };
    await givePin();
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    await givePin();
    // With an app lock, the PIN comes first. The password known to the device no longer fits, so
    // the new one has to be typed as well.
    await givePassword(page, 'Fresh#2025');
    await expect.poll(async () => (await readProfile('alice')).required2fa).toBe(false);
    await expectToggle(page, NAME, false);
  });

  test('is not set up for another account that takes the screen meanwhile', async () => {
    const page = await openForSecond('Privacy & Security');
    await getToggle(page, NAME).click();
    await control('POST', '/rules', { method: 'POST', path: '/v1/auth/2fa/totp', hold: true });
    await givePassword(page);
    // The request must have left before Alice's account is lost. Otherwise no answer would be on
    // its way when Bob takes the screen.
    await expect.poll(() => countSent('POST /v1/auth/2fa/totp')).toBe(1);
    await loseAccount(page, 'alice');
    await openSettings(page, 'bob', 'Privacy & Security');
    // Only now can the answer for Alice arrive, with Bob's settings open. It may neither turn on
    // his switch nor open the sheet with her key.
    await control('DELETE', '/rules');
    await expectToggle(page, NAME, false);
    expect(await page.getByRole('dialog').count()).toBe(0);
  });
});

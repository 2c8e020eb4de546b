import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { createPinVerifier } from '@/auth/lock/pin';
import { sha256Hex } from '../service/keys';
import { ACCOUNTS, type Login } from '../service/testing/client';
import { totpCode } from '../service/world/totp';
import { addAccount, comeBack, loseAccount, openProfile, prepareJourney, profile } from './accounts';
import { control, getRequests, service, signIn } from './app';
import { findNameless } from './nameless';
import { findMiddle, readTarget } from './touch';

const ADDRESSES = { alice: 'alice@vorlix.example', bob: 'bob@vorlix.example' };
const PASSWORDS = { alice: 'Vorlix#2024', bob: 'Harbour!77' };

type Person = keyof typeof ADDRESSES;

async function openSettings(page: Page, login: Person, ...rows: string[]): Promise<void> {
  await openProfile(page, ADDRESSES[login]);
  await profile(page).getByRole('button', { name: 'Settings' }).click();
  await profile(page).waitFor({ state: 'detached' });
  for (const row of rows) await page.getByRole('button', { name: row }).click();
}

/** Signs in two accounts and opens a page of settings for the second one. */
async function openForSecond(...rows: string[]): Promise<Page> {
  const page = await signIn('bob');
  await openProfile(page, ADDRESSES.bob);
  await addAccount(page, 'alice');
  await openSettings(page, 'alice', ...rows);
  return page;
}

const getProfile = async (login: Login) =>
  (await control<{ profile: Record<string, unknown> }>('GET', `/state?user=u_${login}`)).profile;
const getToggle = (page: Page, name: string) => page.getByRole('switch', { name });
const expectToggle = (page: Page, name: string, isOn: boolean) =>
  expect.poll(() => getToggle(page, name).getAttribute('aria-checked')).toBe(String(isOn));
const count = async (line: string) =>
  (await getRequests()).filter(({ method, path }) => `${method} ${path}` === line).length;
const PATCH = 'PATCH /v1/users/profile';

const refuse = { method: 'PATCH', path: '/v1/users/profile', status: 500 };
const vanish = { method: 'PATCH', path: '/v1/users/profile', drop: true };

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
    await expect.poll(() => count(PATCH)).toBeGreaterThan(0);
    await page.getByText('Failed to update Security Helper. Please try again.').waitFor();
    await expectToggle(page, 'Security Helper', true);
  });

  test('shows its change before a slow service answers, and leaves the next account unchanged', async () => {
    const page = await openForSecond('Privacy & Security');
    await control('POST', '/rules', { ...refuse, status: undefined, hold: true });
    await getToggle(page, 'Security Helper').click();
    await expectToggle(page, 'Security Helper', false);
    await expect.poll(() => count(PATCH)).toBe(1);
    await loseAccount(page, 'alice');
    await openSettings(page, 'bob', 'Privacy & Security');
    const before = (await getProfile('bob')).securityHelperEnabled as boolean;
    await control('DELETE', '/rules');
    await expectToggle(page, 'Security Helper', before);
    expect((await getProfile('bob')).securityHelperEnabled).toBe(before);
  });
});

describe('the switches of the clock', () => {
  test.each([
    ['refuses', refuse],
    ['is gone', vanish],
  ])('keep their new state and report the failure when the service %s', async (_case, rule) => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'System preferences');
    await control('POST', '/rules', rule);
    for (const [name, text] of [
      ['24-hours time format', 'Failed to update time format'],
      ['Set timezone automatically', 'Failed to update timezone settings'],
    ] as const) {
      const isOn = (await getToggle(page, name).getAttribute('aria-checked')) === 'true';
      await getToggle(page, name).click();
      await page.getByText(text).waitFor();
      await page.getByRole('button', { name: 'OK' }).click();
      await expectToggle(page, name, !isOn);
    }
  });

  test('send the state that they show, even if the service is slow', async () => {
    const page = await signIn('alice', { timezoneId: 'Europe/Paris' });
    await openSettings(page, 'alice', 'System preferences');
    await control('POST', '/rules', { method: 'PATCH', path: '/v1/users/profile', times: 1, delayMs: 500 });
    const format = getToggle(page, '24-hours time format');
    const wasOn = (await format.getAttribute('aria-checked')) === 'true';
    await format.click();
    await getToggle(page, 'Set timezone automatically').click();
    await expect.poll(() => count(PATCH)).toBe(2);
    await page.getByText('Timezone', { exact: true }).click();
    await page.getByText('Rome', { exact: true }).click();
    await page.getByRole('button', { name: 'Apply timezone' }).click();
    await page.getByText('Europe/Rome').waitFor();
    expect(await getProfile('alice')).toMatchObject({
      timeFormat: wasOn ? '12h' : '24h',
      timezoneAuto: false,
      timezone: 'Europe/Rome',
    });
  });
});

test('a change of the clock still shows when the page is opened again before it is saved', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'System preferences');
  await control('POST', '/rules', { method: 'PATCH', path: '/v1/users/profile', hold: true });
  await getToggle(page, '24-hours time format').click();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'System preferences' }).click();
  await getToggle(page, 'Set timezone automatically').click();
  await control('DELETE', '/rules');
  await expect.poll(() => getProfile('alice')).toMatchObject({ timeFormat: '12h', timezoneAuto: false });
});

test('an account with the device’s time zone changes it when the phone travels', async () => {
  const page = await signIn('alice');
  const timezone = await page.evaluate(() => Intl.DateTimeFormat().resolvedOptions().timeZone);
  await control('POST', '/records', { kind: 'user', id: 'u_alice', set: { timezone, timezoneAuto: true } });
  await openSettings(page, 'alice', 'System preferences');
  await page.getByText(timezone, { exact: true }).waitFor();
  const travel = await prepareJourney(page);
  await travel('Asia/Tokyo');
  await page.getByText('Asia/Tokyo').waitFor();
});

describe('two-factor sign-in', () => {
  const givePassword = async (page: Page, password: string = PASSWORDS.alice) => {
    await page.getByLabel('Account password').fill(password);
    await page.getByRole('button', { name: 'Submit' }).click();
  };
  /** Replaces the text of the field, which keeps the focus after a refusal. */
  const typeAnew = async (page: Page, text: string) => {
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
    expect(await page.locator('form [autocomplete="username"]').inputValue()).toBe(ADDRESSES.alice);
    await typeAnew(page, PASSWORDS.alice);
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
    await code.getByRole('button', { name: 'Back' }).click();
    await sheet.getByRole('button', { name: 'Submit' }).click();
    const right = totpCode(secret, Date.now());
    await code.getByLabel('Code of 6 digits').fill(right === '000000' ? '111111' : '000000');
    await page.keyboard.press('Enter');
    await code.getByText('The code is incorrect').waitFor();
    await typeAnew(page, right);
    await page.getByRole('dialog', { name: '2FA is enabled' }).getByRole('button', { name: 'Close' }).click();
    await expectToggle(page, NAME, true);

    const name = page.getByLabel('Authenticator App');
    await expect.poll(() => name.inputValue()).toBe('Google Authenticator');
    await name.fill('');
    await name.pressSequentially('Work phone');
    await expect.poll(async () => (await getProfile('alice')).authenticatorApp).toBe('Work phone');
    await expect.poll(() => name.inputValue()).toBe('Work phone');

    await getToggle(page, NAME).click();
    await givePassword(page);
    await expectToggle(page, NAME, false);
    await name.waitFor({ state: 'detached' });
    await expect.poll(async () => (await getProfile('alice')).required2fa).toBe(false);
  });

  test.each([
    ['the password is not given', async (page: Page) => page.getByRole('button', { name: 'Cancel' }).click()],
    [
      'the service gives no key',
      async (page: Page) => {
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
    const key = await sheet.getByText(/^[A-Z2-7]{32}$/).innerText();
    const answer = page.waitForResponse(/users\/profile/);
    await comeBack(page);
    await (await answer).finished();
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
    await control('POST', '/rules', { method: 'PUT', path: '/v1/auth/2fa/totp', hold: true });
    const code = page.getByRole('dialog', { name: 'Verify code' });
    await code.getByLabel('Code of 6 digits').fill(totpCode(secret, Date.now()));
    await code.getByRole('button', { name: 'Submit' }).click();
    await code.getByRole('button', { name: 'Back' }).click();
    await sheet.waitFor();
    await control('DELETE', '/rules');
    await page.getByRole('dialog', { name: '2FA is enabled' }).getByRole('button', { name: 'Close' }).click();
    await expectToggle(page, NAME, true);
  });

  test('asks for the password when another device has changed it', async () => {
    const page = await signIn('alice');
    const elsewhere = await service.signedIn('alice');
    const { secret } = (await elsewhere.post('/v1/auth/2fa/totp')).body;
    const token = totpCode(secret, Date.now());
    await elsewhere.send('PUT', '/v1/auth/2fa/totp', { body: { token, keepRequired2fa: true } });
    const change = buildRecoveryRequest({ username: 'alice' }, ACCOUNTS.alice.phrase, 'Fresh#2025');
    await elsewhere.post('/v1/auth/recovery', change, await elsewhere.ticket());

    const lock = { pinCode: createPinVerifier('2468'), isSecuritySetupCompleted: true };
    await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(lock));
    await page.reload();
    const givePin = async () => {
      await page.getByRole('dialog', { name: /PIN code|2FA/ }).waitFor();
      await page.keyboard.type('2468');
    };
    await givePin();
    await openSettings(page, 'alice', 'Privacy & Security');
    await getToggle(page, NAME).click();
    await givePin();
    await givePassword(page, 'Fresh#2025');
    await expect.poll(async () => (await getProfile('alice')).required2fa).toBe(false);
    await expectToggle(page, NAME, false);
  });

  test('is not set up for another account that takes the screen meanwhile', async () => {
    const page = await openForSecond('Privacy & Security');
    await getToggle(page, NAME).click();
    await control('POST', '/rules', { method: 'POST', path: '/v1/auth/2fa/totp', hold: true });
    await givePassword(page);
    await expect.poll(() => count('POST /v1/auth/2fa/totp')).toBe(1);
    await loseAccount(page, 'alice');
    await openSettings(page, 'bob', 'Privacy & Security');
    await control('DELETE', '/rules');
    await expectToggle(page, NAME, false);
    expect(await page.getByRole('dialog').count()).toBe(0);
  });
});

describe('the account', () => {
  test('is renamed, and gets a new password, with which it signs in again', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await page.getByLabel('Visible name').fill('Alice Winter');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await getProfile('alice')).name).toBe('Alice Winter');

    await page.getByRole('button', { name: 'Change password' }).click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    const submit = sheet.getByRole('button', { name: 'Change password' });
    await sheet.getByLabel('Current password').fill('wrong');
    await sheet.getByLabel('New password').fill('short');
    await sheet.getByText('Password is too short').waitFor();
    expect(await submit.isEnabled()).toBe(false);
    await sheet.getByLabel('New password').fill('Fresh#2025');
    await submit.click();
    await sheet.getByText(/^Failed to change password/).waitFor();
    expect(await count('POST /v1/auth/recovery')).toBe(0);
    await sheet.getByLabel('Current password').fill(PASSWORDS.alice);
    await page.keyboard.press('Enter');
    await sheet.getByLabel('New password').press('Enter');
    await page.getByText('Password has been changed successfully').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    await sheet.waitFor({ state: 'detached' });
    expect((await service.client().signIn('alice', { password: sha256Hex('Fresh#2025') })).status).toBe(200);
  });

  const submitPassword = async (page: Page) => {
    await page.getByRole('button', { name: 'Change password' }).click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    await sheet.getByLabel('Current password').fill(PASSWORDS.alice);
    await sheet.getByLabel('New password').fill('Fresh#2025');
    await sheet.getByRole('button', { name: 'Change password' }).click();
    return sheet;
  };

  test('says that the result of a password change is unknown, and later that it has succeeded', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await control('POST', '/rules', { path: '/v1/auth/recovery$', after: true, drop: true });
    await control('POST', '/rules', { path: '/v1/users/profile', drop: true });
    const sheet = await submitPassword(page);
    await sheet.getByText("We can't tell yet whether your password was changed.").waitFor();
    await control('DELETE', '/rules');
    await page.getByText('Password has been changed successfully').waitFor();
    await sheet.waitFor({ state: 'detached' });
  });

  test('closes its captcha when it is signed out, and keeps its password', async () => {
    const page = await openForSecond('Account');
    const { encryptedSeedPhrase } = await getProfile('alice');
    await control('POST', '/identity', { challenge: 'captcha' });
    await submitPassword(page);
    const question = page.getByRole('button', { name: 'Close verification' });
    await question.waitFor();
    await loseAccount(page, 'alice');
    await page.getByText('alice@vorlix.example was signed out').waitFor();
    await question.waitFor({ state: 'detached' });
    expect((await getProfile('alice')).encryptedSeedPhrase).toBe(encryptedSeedPhrase);
  });

  test('keeps the name that another device has given it while the page was open here', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    const name = page.getByLabel('Visible name');
    await name.fill('Alice Winter');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await getProfile('alice')).name).toBe('Alice Winter');
    const elsewhere = await service.signedIn('alice');
    await elsewhere.send('PATCH', '/v1/users/profile', { body: { name: 'Alice Summer' } });
    await comeBack(page);
    await expect.poll(() => name.inputValue()).toBe('Alice Summer');
    await name.focus();
    await page.getByRole('button', { name: 'Back' }).click();
    await name.waitFor({ state: 'detached' });
    expect(await count(PATCH)).toBe(2);
  });

  test('keeps a name that failed to save in the field until it is saved', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await control('POST', '/rules', refuse);
    const name = page.getByLabel('Visible name');
    await name.fill('Alice Winter');
    await page.evaluate(() => window.vorlixDevice?.pressBack());
    await page.getByText('Failed to update visible name. Please try again.').waitFor();
    await page.getByRole('button', { name: 'Account' }).click();
    expect(await name.inputValue()).toBe('Alice Winter');
    await control('DELETE', '/rules');
    await name.press('Enter');
    await expect.poll(async () => (await getProfile('alice')).name).toBe('Alice Winter');
  });

  test('may have no name, and then shows its address alone', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Account');
    await page.getByLabel('Visible name').fill('');
    await page.keyboard.press('Enter');
    await expect.poll(async () => (await getProfile('alice')).name).toBe('');
    for (const _ of ['settings', 'mail']) await page.evaluate(() => window.vorlixDevice?.pressBack());
    await openProfile(page, 'alice@vorlix.example');
    await profile(page).getByText('alice@vorlix.example', { exact: true }).first().waitFor();
    expect(await profile(page).getByText('alice', { exact: true }).count()).toBe(0);
  });

  test('opens the change of its password from a link in a message', async () => {
    const page = await signIn('alice');
    const from = { name: 'Vorlix Mail', address: 'security@vorlix.example' };
    const html = '<p>Was this you? <a href="https://vorlix.example/app">Change password</a></p>';
    await control('POST', '/messages', { to: 'alice', from, subject: 'New sign-in', html });
    await page.getByText('New sign-in').click();
    await page.locator('iframe[title="Message"]').contentFrame().getByText('Change password').click();
    const sheet = page.getByRole('dialog', { name: 'Change password' });
    await sheet.getByRole('button', { name: 'Forgot password?' }).click();
    await page.getByRole('dialog', { name: 'Account recovery' }).waitFor();
    expect(await sheet.count()).toBe(0);
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Back' }).click();
    await page.locator('iframe[title="Message"]').waitFor();
  });

  test('is deleted after two confirmations, and the other account stays', async () => {
    const page = await openForSecond('Account');
    await page.getByRole('button', { name: 'Delete account' }).click();
    const confirmation = page.getByRole('dialog', { name: 'Account deleting' });
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    await control('POST', '/rules', { method: 'DELETE', path: '/v1/users/profile', times: 1, status: 500 });
    await page.getByLabel('Account password').fill(PASSWORDS.alice);
    await page.keyboard.press('Enter');
    await page.getByText('Failed to delete account. Please try again.').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();

    await page.getByRole('button', { name: 'Delete account' }).click();
    await confirmation.getByRole('button', { name: 'Delete' }).click();
    await page.getByLabel('Account password').fill(PASSWORDS.alice);
    await page.keyboard.press('Enter');
    await openProfile(page, ADDRESSES.bob);
    await profile(page).getByRole('button', { name: 'Add new account' }).waitFor();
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
    await page.getByLabel('Account password').fill(PASSWORDS.alice);
    await loseAccount(page, 'alice');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await openProfile(page, ADDRESSES.bob);
    expect(await count('DELETE /v1/users/profile')).toBe(0);
  });
});

describe('active sessions', () => {
  const getStates = async () => {
    const { sessions } = await control<{ sessions: { state: string }[] }>('GET', '/state?user=u_alice');
    return sessions.map(({ state }) => state).sort();
  };

  test('end one by one or all at once, except for this one', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Active sessions');
    await page.getByRole('button', { name: 'Edit' }).click();
    await page.getByRole('button', { name: 'End Tab 9 session' }).click();
    await page.getByRole('button', { name: 'End Session', exact: true }).click();
    await page.getByText('Session has been ended').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    expect(await getStates()).toEqual(['ended', 'valid', 'valid']);
    await page.getByText('Tab 9').waitFor({ state: 'detached' });

    // The service ends the sessions, but its answer is lost.
    await control('POST', '/rules', { path: '/v1/auth/logout', after: true, drop: true });
    await page.getByText('End all other sessions').click();
    await page.getByRole('button', { name: 'End All', exact: true }).click();
    await page.getByText('All other sessions have been ended').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    expect(await getStates()).toEqual(['ended', 'ended', 'valid']);
    await page.getByText('Other active sessions').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Edit' }).waitFor({ state: 'detached' });
  });

  test('show their details, where one can be ended and this device logged out', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Active sessions');
    await page.getByRole('button', { name: /Tab 9/ }).click();
    const sheet = page.getByRole('dialog', { name: 'Tab 9' });
    await sheet.getByText('Android 14').waitFor();
    await control('POST', '/rules', { path: '/v1/auth/logout', times: 1, status: 500 });
    await sheet.getByText('End session').click();
    await page.getByRole('button', { name: 'End Session', exact: true }).click();
    await page.getByText('Failed to end session. Please try again.').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    await page.getByRole('button', { name: /online/ }).click();
    await page.getByText('This is your current device.').waitFor();
    await page.getByRole('dialog').getByText('Log out').click();
    await page.getByLabel('Email address').waitFor();
    expect(await getStates()).toEqual(['ended', 'valid', 'valid']);
  });
});

test('the PIN is set, keeps the fingerprint and the delay of the lock, and is removed only with the PIN or password', async () => {
  const press = async (page: Page, digits: string) => {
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

  const disable = async () => {
    await getToggle(page, 'PIN Code').click();
    await page.getByRole('button', { name: 'Disable' }).click();
  };
  await disable();
  await page.getByRole('dialog', { name: 'Enter PIN code' }).waitFor();
  for (let tries = 0; tries < 3; tries += 1) {
    await page.getByLabel('0 of 4 digits').waitFor();
    await press(page, '1357');
  }
  // After three wrong PINs only the password is accepted, so that PINs can't be guessed.
  const passwordSheet = page.getByRole('dialog', { name: 'Disable PIN code?' });
  await passwordSheet.getByRole('button', { name: 'Cancel' }).click();
  await passwordSheet.waitFor({ state: 'detached' });
  await expectToggle(page, 'PIN Code', true);
  await disable();
  // It asks for the first account's password: anyone holding the phone could have added the account on screen.
  await passwordSheet.getByText(`Enter the password of ${ADDRESSES.bob}`).waitFor();
  const enter = async (password: string) => {
    await passwordSheet.getByLabel('Account password').fill(password);
    await passwordSheet.getByRole('button', { name: 'Submit' }).click();
  };
  await enter(PASSWORDS.alice);
  await passwordSheet.getByText('The password is incorrect. Please try again.').waitFor();
  await enter(PASSWORDS.bob);
  await expectToggle(page, 'PIN Code', false);
  await getToggle(page, 'Fingerprint').waitFor({ state: 'detached' });
});

test('pages that open before the profile has loaded change nothing, and show it later', async () => {
  await control('POST', '/rules', { method: 'GET', path: '/v1/users/profile', hold: true });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'System preferences');
  await getToggle(page, '24-hours time format').click();
  await expectToggle(page, '24-hours time format', true);
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Account' }).click();
  const name = page.getByLabel('Visible name');
  await name.focus();
  await page.keyboard.press('Tab');
  await control('DELETE', '/rules');
  await expect.poll(() => name.inputValue()).toBe('Alice Hart');
  expect(await count(PATCH)).toBe(0);
});

test('the second tap of a double tap on a row presses nothing on its page', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice');
  const row = (await page.getByRole('button', { name: 'Active sessions' }).boundingBox())!;
  const tap = () => page.touchscreen.tap(row.x + row.width / 2, row.y + row.height / 2);
  await tap();
  await page.getByText('Other active sessions').waitFor();
  await tap();
  await page.getByRole('button', { name: 'Back' }).last().click();
  await page.getByRole('heading', { name: 'Settings', exact: true }).waitFor();
});

test('a sender is unblocked, and a failure is shown', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  await control('POST', '/rules', { method: 'DELETE', path: '/v1/blacklists', times: 1, status: 500 });
  await page.getByRole('button', { name: 'Unblock sender' }).click();
  await page.getByText('Failed to unblock sender').waitFor();
  await page.getByRole('button', { name: 'Unblock sender' }).click();
  await page.getByText('Sender unblocked successfully').waitFor();
  await page.getByText('No blocked senders').waitFor();

  // The second tap of a double tap leaves no further page.
  await page.getByRole('button', { name: 'Back' }).dblclick();
  await page.getByRole('button', { name: 'PIN & Biometrics' }).click();
  await page.getByRole('heading', { name: 'PIN & Biometrics' }).waitFor();
});

test('a double tap unblocks one sender, not the next one as well', async () => {
  const page = await signIn('alice');
  const elsewhere = await service.signedIn('alice');
  for (const address of ['one@spam.example', 'two@spam.example']) {
    await elsewhere.send('PUT', '/v1/blacklists/senders', { body: { address, name: null } });
  }
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  const buttons = page.getByRole('button', { name: 'Unblock sender' });
  await expect.poll(() => buttons.count()).toBe(3);
  const finger = await findMiddle(buttons.first());
  await page.touchscreen.tap(finger.x, finger.y);
  await expect.poll(() => buttons.count()).toBe(2);
  expect(await readTarget(page, finger)).toBe('');
});

test('only the visible ones of thousands of blocked senders are drawn', async () => {
  const results = Array.from({ length: 3000 }, (_, place) => ({
    id: `${place}`,
    address: `${place}@spam.example`,
  }));
  const body = { success: true, results };
  await control('POST', '/rules', { method: 'GET', path: '/v1/blacklists/senders$', status: 200, body });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  await page.getByText('0@spam.example').first().waitFor();
  expect(await page.getByRole('button', { name: 'Unblock sender' }).count()).toBeLessThan(60);
});

test('the page doesn’t say "none" when blocked senders fail to load', async () => {
  await control('POST', '/rules', { path: '/v1/blacklists/senders$', status: 503, times: 1000 });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  const retry = page.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  expect(await page.getByText('No blocked senders').count()).toBe(0);
  await control('DELETE', '/rules');
  await retry.click();
  await page.getByRole('button', { name: 'Unblock sender' }).waitFor();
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

test('a time zone is chosen and applied with the keyboard alone', async () => {
  const page = await signIn('alice', { timezoneId: 'Europe/Paris' });
  await openSettings(page, 'alice', 'System preferences');
  await getToggle(page, 'Set timezone automatically').click();
  await page.getByRole('button', { name: /^Timezone/ }).press('Enter');
  const row = (city: string) => page.getByRole('radio', { name: new RegExp(`^UTC.*${city}$`) });
  await row('Paris').waitFor();
  const isFocused = (city: string) => row(city).evaluate((element) => element === document.activeElement);
  await expect
    .poll(async () => {
      await page.keyboard.press('Tab');
      return isFocused('Paris');
    })
    .toBe(true);
  await page.keyboard.press('ArrowDown');
  await expect.poll(() => isFocused('Podgorica')).toBe(true);
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect.poll(async () => (await getProfile('alice')).timezone).toBe('Europe/Podgorica');
});

test('a keyboard alone reaches every page, and every control there has a name', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice');
  await page.getByRole('button', { name: 'Account' }).waitFor();
  expect(await findNameless(page)).toEqual([]);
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
    await expect.poll(() => link.evaluate((element) => element === document.activeElement)).toBe(true);
  }
});

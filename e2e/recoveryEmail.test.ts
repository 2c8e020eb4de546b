/*
 * Drives the settings page for a recovery email, where an address is set, confirmed, changed or
 * deleted after the account password is given. openScreen ends at the password question, prove
 * answers it, and typeMailedCode takes the mailed code straight from the server. In several tests
 * a second client, otherDevice, changes the same account through the API while the page is open.
 * Others refuse, hold or lose answers, and the page must still end up agreeing with the server.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sha256Hex } from '../service/keys';
import { ACCOUNTS, type TestClient } from '../service/testing/client';
import { control, getRequests, loseNextAnswer, service, signIn } from './app';

/**
 * More than one button on the page can carry the same name, and Playwright refuses to click when
 * several match. The last one in the document is taken.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

async function openScreen(page: Page): Promise<void> {
  await press(page, 'Profile');
  await page.getByRole('dialog', { name: 'Your profile' }).getByRole('button', { name: 'Settings' }).click();
  // The pattern fixes only the start of the name, so further text in the same button does no harm.
  await page.getByRole('button', { name: /^Privacy/ }).click();
  await press(page, /^Recovery email/);
}

async function prove(page: Page, password: string): Promise<void> {
  await page.getByLabel('Account password').fill(password);
  await press(page, 'Submit');
}

/**
 * Waiting for the field first means that the page has got as far as asking for a code before the
 * server is asked which one it is. Filling in the sixth digit is enough to send it: no button is
 * pressed afterwards.
 */
async function typeMailedCode(page: Page, login: string): Promise<void> {
  await page.getByLabel('Code of 6 digits').waitFor();
  const { code } = await control<{ code: string }>('GET', `/codes?login=${login}`);
  await page.getByLabel('Code of 6 digits').fill(code);
}

/**
 * Reads what the server holds, whatever the page shows.
 */
const getStatus = async () => {
  const { profile } = await control<{ profile: { recoveryEmailStatus: string } }>(
    'GET',
    '/state?user=u_alice',
  );
  return profile.recoveryEmailStatus;
};

test('a recovery address is confirmed, changed and deleted, each time with the password', async () => {
  const page = await signIn('alice');
  await openScreen(page);
  // Cancelling the password question must lead back to the privacy settings, from where it can be
  // opened again.
  await press(page, 'Cancel');
  await page.getByText('Privacy & Security').last().waitFor();
  await press(page, /^Recovery email/);
  await prove(page, ACCOUNTS.alice.password);
  const address = page.getByRole('textbox', { name: 'Recovery email' });
  await address.fill('alice@home');
  await page.keyboard.press('Enter');
  await page.getByText('Wrong email format').waitFor();
  await press(page, 'Clear');
  // Types into whatever has the focus, so this works only if Clear leaves the cursor in the field.
  await page.keyboard.type('alice@home.example');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: /^Resend in/ }).waitFor();

  // Back leads to the address that still waits for its code.
  await press(page, 'Back');
  expect(await address.inputValue()).toBe('alice@home.example');
  // Leaves the page altogether. After the password it must return to the code of the waiting
  // address, without the address being typed again.
  await press(page, 'Back');
  await press(page, /^Recovery email/);
  await prove(page, ACCOUNTS.alice.password);
  await typeMailedCode(page, 'alice');
  await page.getByText('Your recovery email successfully set').waitFor();
  expect(await getStatus()).toBe('verified');

  await press(page, /^Recovery email/);
  await prove(page, ACCOUNTS.alice.password);
  await page.getByText('alice@home.example').last().waitFor();
  await press(page, 'Delete recovery email');
  // A second button, which confirms the deletion. The exact name keeps it apart from "Delete
  // recovery email".
  await press(page, 'Delete');
  await page.getByText('Recovery email deleted').waitFor();
  expect(await getStatus()).toBe('not_set');
  // The empty array makes flatMap leave out requests without a password, such as one that carries
  // only a code.
  const passwords = (await getRequests())
    .filter(({ path }) => path.startsWith('/v1/recovery-email'))
    .flatMap(({ body }) => (body as { password?: string } | null)?.password ?? []);
  // A SHA-256 hash is 64 hex digits, so a password sent as typed would fail here.
  expect(passwords.every((hash) => /^[\da-f]{64}$/.test(hash))).toBe(true);
});

/**
 * The other device talks to the API directly and has to send the hash that the page would make
 * itself.
 */
const password = sha256Hex(ACCOUNTS.alice.password);

/**
 * The order matters: set creates the code that is then read and given to verify. Afterwards alice
 * has a confirmed address.
 */
async function setElsewhere(otherDevice: TestClient): Promise<void> {
  await otherDevice.post('/v1/recovery-email/set', { email: 'alice@home.example', password });
  const { code } = await control<{ code: string }>('GET', '/codes?login=alice');
  await otherDevice.post('/v1/recovery-email/verify', { code });
}

test('the page shows the address that another device sets, and that it is gone', async () => {
  const otherDevice = await service.signedIn('alice');
  const page = await signIn('alice');
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  await page.getByRole('textbox', { name: 'Recovery email' }).waitFor();
  await setElsewhere(otherDevice);
  // The page isn't reloaded or touched, so it has to learn of the change by itself. The same goes
  // for the removal below.
  await page.getByText('alice@home.example').waitFor();
  await otherDevice.post('/v1/recovery-email/remove', { password });
  await page.getByRole('textbox', { name: 'Recovery email' }).waitFor();
});

test('an address that the user is typing stays, though another device has set one', async () => {
  const otherDevice = await service.signedIn('alice');
  await setElsewhere(otherDevice);
  // Lets 61 seconds pass on the server, as this test soon has a second code sent for the same
  // account.
  await control('POST', '/time', { addMs: 61_000 });
  const page = await signIn('alice');
  const path = '/recovery-email/status';
  // One outdated answer: the page believes that no address is set and offers the empty field,
  // although the server already has one.
  await control('POST', '/rules', { path, times: 1, body: { status: 'not_set' } });
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  const address = page.getByRole('textbox', { name: 'Recovery email' });
  await address.waitFor();

  await control('POST', '/rules', { path, hold: true });
  // Listening starts before the change that causes the request, or the request could be missed.
  const asked = page.waitForRequest(`**${path}`);
  // A change to the profile, unrelated to the address, makes the page ask for the status again.
  // That answer is held while the user types.
  await otherDevice.send('PATCH', '/v1/users/profile', { body: { timeFormat: '24h' } });
  const request = await asked;
  await address.fill('alice@work.example');
  await control('DELETE', '/rules');
  // The true status must have reached the browser before Send code is pressed. Otherwise the test
  // could pass without the answer ever meeting the typed address.
  await (await request.response())?.finished();
  await press(page, 'Send code');
  await typeMailedCode(page, 'alice');
  await page.getByText('Your recovery email successfully set').waitFor();
});

test('the page asks only for a code that is valid, and names its address, whatever another device does', async () => {
  const otherDevice = await service.signedIn('alice');
  const page = await signIn('alice');
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  await page.getByRole('textbox', { name: 'Recovery email' }).fill('alice@home.example');
  await press(page, 'Send code');
  await page.getByText('we sent to alice@home.example').waitFor();
  await control('POST', '/time', { addMs: 61_000 });
  // The first address is still unconfirmed, so another can be set in its place. The page must then
  // name the new one, whose code is now the one that counts.
  await otherDevice.post('/v1/recovery-email/set', { email: 'alice@work.example', password });
  await page.getByText('we sent to alice@work.example').waitFor();
  const { code } = await control<{ code: string }>('GET', '/codes?login=alice');
  await otherDevice.post('/v1/recovery-email/verify', { code });
  // Once the other device has confirmed the address, there is no code left to ask for, and the
  // page must move on to the address itself.
  await page.getByRole('button', { name: 'Delete recovery email' }).waitFor();
  await page.getByText('alice@work.example').waitFor();
});

test('a new recovery address replaces the old one, also if the answer about its code is lost', async () => {
  await setElsewhere(await service.signedIn('alice'));
  await control('POST', '/time', { addMs: 61_000 });
  const page = await signIn('alice');
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  await press(page, 'Edit recovery email');
  await page.getByRole('textbox', { name: 'Recovery email' }).fill('alice@work.example');
  // Has to be in place before Send code. The server still makes the code, which typeMailedCode
  // reads, but the page gets no answer and must ask for the code nevertheless.
  await loseNextAnswer('/recovery-email/change');
  await press(page, 'Send code');
  await typeMailedCode(page, 'alice');
  await page.getByText('Your recovery email successfully set').waitFor();
});

test('after another device has changed the password it is asked for again, and then the address is sent', async () => {
  const page = await signIn('alice');
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  // Only the answer is staged, the password itself stays the same. That is why the same one is
  // accepted the second time.
  const refusal = { status: 400, body: { error: 'Incorrect password' } };
  await control('POST', '/rules', { path: '/recovery-email/set', times: 1, ...refusal });
  await page.getByRole('textbox', { name: 'Recovery email' }).fill('alice@home.example');
  await press(page, 'Send code');
  // The address isn't typed again and Send code isn't pressed again: the password alone must send
  // the address that was entered before.
  await prove(page, ACCOUNTS.alice.password);
  await typeMailedCode(page, 'alice');
  await page.getByText('Your recovery email successfully set').waitFor();
});

test('a confirmed address counts, also if that answer is lost and an older status arrives last', async () => {
  const page = await signIn('alice');
  await openScreen(page);
  await prove(page, ACCOUNTS.alice.password);
  await page.getByRole('textbox', { name: 'Recovery email' }).fill('alice@home.example');
  // With after, the server does its work first and the rule then touches only the answer. So the
  // address really is confirmed although the answer to verify is dropped.
  const order = (rule: object) => control<{ id: string }>('POST', '/rules', { after: true, ...rule });
  // This status was made before the confirmation and is kept back, so it is out of date by the
  // time it arrives.
  await order({ method: 'GET', path: '/recovery-email/status', times: 1, hold: true });
  await order({ path: '/recovery-email/verify', times: 1, drop: true });
  await press(page, 'Send code');
  await typeMailedCode(page, 'alice');
  await page.getByText("We can't tell yet whether your recovery email was set.").waitFor();
  // Lets the outdated status go. It must not outweigh the confirmation, and the page has to find
  // out that the address was set.
  await control('DELETE', '/rules');
  await page.getByText('Your recovery email successfully set').waitFor();
});

/*
 * Signs in through the real pages, with passwords, codes, backup codes and a seed phrase, and
 * checks what happens when a step fails, is slow or is left. Success is read from the requests
 * that the service has received: the app asks for the mailboxes once the user is in. Rules and the
 * service's clock are changed through `control`, while the page's own clock is moved separately.
 * Tests that type on the keyboard without naming a field also check that the step has put the
 * focus there.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { CAROL } from '../service/seed/accounts';
import { totpCode } from '../service/world/totp';
import { control, enterCredentials, getRequests, openApp, signIn } from './app';
import { doubleTap, findPlace } from './touch';

const CAROL_SECRET = 'JBSWY3DPEHPK3PXP';

const getPaths = async () => (await getRequests()).map(({ method, path }) => `${method} ${path}`);
/**
 * Looks at all requests recorded so far, so it proves a sign-in only while no earlier one has
 * loaded the mailboxes. The test of the reload therefore cuts off the older requests first.
 */
const isInMail = () => expect.poll(getPaths).toContain('GET /v1/mailboxes');
/**
 * Takes the last match, because a step or sheet that opened later may have a button of the same
 * name as one still present beneath it.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name }).last().click();

/** Signs in to Carol's account, which needs a second factor, and chooses this method. */
async function openSecondFactor(method: string): Promise<Page> {
  const page = await openApp();
  await enterCredentials(page, 'carol');
  await page.getByRole('radio', { name: method }).press('Space');
  await press(page, 'Continue');
  return page;
}

test('a user name and a password open the mail; a wrong one does not', async () => {
  const page = await openApp();
  await page.getByLabel('Email address').waitFor();
  await page.keyboard.type('Alice@vorlix.example');
  await page.keyboard.press('Enter');
  await page.keyboard.type('wrong');
  await page.keyboard.press('Enter');
  await page.getByText('Incorrect password').waitFor();
  // The blanks around the password, like the capital in the address above, must not stop the
  // sign-in.
  await page.getByLabel('Your password').fill(' Vorlix#2024 ');
  await press(page, 'Sign in');
  await isInMail();
});

test('the caret stays in place when capitals are typed into the middle of an address', async () => {
  const page = await openApp();
  // Types LIC between the two letters of 'ae'. The field turns capitals into small letters, and if
  // that moved the caret to the end after the first one, the result would be 'aleic' and not
  // 'alice'.
  const typeAround = async (label: string) => {
    const field = page.getByLabel(label);
    await field.fill('ae');
    await field.press('ArrowLeft');
    await page.keyboard.type('LIC');
    expect(await field.inputValue()).toBe('alice');
  };
  await typeAround('Email address');
  await press(page, 'Sign up');
  await page.getByLabel('Name').fill('Alice');
  await press(page, 'Submit');
  await typeAround('Your mail address');
});

test('when a password manager fills in another account, the page names it and signs in to it', async () => {
  const page = await openApp();
  await page.getByLabel('Email address').fill('alice');
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').waitFor();
  // Changes the user name while the password step is already open, as a password manager does. The
  // page asked about alice, so it must now show the new address and send that name with the
  // password.
  await page.locator('input[autocomplete="username"]').last().fill('bob@vorlix.example');
  await page.getByText('Please confirm you are bob@vorlix.example').waitFor();
  await page.getByLabel('Your password').fill('Harbour!77');
  await press(page, 'Sign in');
  await isInMail();
  const asked = (await getRequests()).find(({ path }) => path === '/v1/auth/sign-in');
  // Only the part before the @ is sent as the name.
  expect(asked?.body).toMatchObject({ username: 'bob' });
});

test('a double tap presses nothing of the next step', async () => {
  const page = await openApp();
  await page.getByLabel('Email address').fill('alice');
  // Measured before the tap, because the button is gone once the next step shows; both taps then
  // land on the same point.
  const { x, y } = await findPlace(page.getByRole('button', { name: 'Submit' }));
  await doubleTap(page, { x: x + 20, y: y + 20 });
  await page.getByLabel('Your password').waitFor();
  // A second tap that reached the password step's own button would submit the empty field and
  // bring up this message.
  expect(await page.getByText('This field cannot be empty').count()).toBe(0);
  // Shows that the second tap hasn't taken the focus away from the password either.
  await page.keyboard.type('Vorlix');
  expect(await page.getByLabel('Your password').inputValue()).toBe('Vorlix');
});

test('after a wrong code the authenticator’s code can be typed again', async () => {
  const page = await openSecondFactor('Code from Authenticator');
  await page.keyboard.type('000000');
  await page.keyboard.press('Enter');
  await page.getByText('Invalid 2FA code').waitFor();
  await expect.poll(() => page.getByLabel('Digit 1 of 6').inputValue()).toBe('');
  // The whole code goes into the first box, which spreads it over the six. It is computed only
  // now, since such a code holds for a short time.
  await page.getByLabel('Digit 1 of 6').fill(totpCode(CAROL_SECRET, Date.now()));
  await press(page, 'Sign in');
  await isInMail();
});

test('after a backup code the user sees how many are left', async () => {
  const page = await openSecondFactor('Backup code');
  await page.keyboard.type('1111-2222');
  await page.keyboard.press('Enter');
  await page.getByText('Backup code used. 1 codes left.').waitFor();
  await press(page, 'OK');
  await isInMail();
});

test('a seed phrase signs in without a second factor', async () => {
  const page = await openSecondFactor('Seed phrase');
  await page.keyboard.type(CAROL.phrase);
  await press(page, 'Sign in');
  await isInMail();
});

test('too many wrong codes block the second factor for a while, and the next sign-in sends none of them', async () => {
  const page = await openSecondFactor('Backup code');
  // From here the page's timers follow the test, so the wait of five minutes needn't be sat
  // through.
  await page.clock.install();
  for (let attempt = 0; attempt < 5; attempt += 1) {
    await page.getByLabel('Backup code').fill('9999-0000');
    await press(page, 'Sign in');
    const refused = page.getByText('The backup code did not work. Try another one.');
    // The earlier tries bring the refusal and the last one the block, so either text ends the
    // wait.
    await refused.or(page.getByText('Try again in 5 minutes.')).waitFor();
  }
  expect(await page.getByRole('button', { name: 'Try again' }).isDisabled()).toBe(true);
  // Of 300 seconds 250 have passed, which leaves 50. The pattern accepts 20 to 50, because real
  // time runs on as well on a busy machine.
  await page.clock.runFor(4 * 60_000 + 10_000);
  await page.getByText(/Try again in (50|[234]\d) seconds\./).waitFor();
  await page.clock.runFor(60_000);
  // The service has a clock of its own: without this step the page would allow another try while
  // the service still blocked it.
  await control('POST', '/time', { addMs: 300_000 });
  await press(page, 'Try again');

  await press(page, 'Sign in');
  await page.getByText('Choose authentication method').waitFor();
  // The last sign-in is the one after the block. It must start over with the password alone,
  // without a backup code left from the failed tries.
  const { body } = (await getRequests()).findLast(({ path }) => path === '/v1/auth/sign-in')!;
  expect(Object.keys(body as object)).not.toContain('token2fa');
  expect(Object.keys(body as object)).not.toContain('backupCode');
});

test('a failure of the service isn’t reported as the user’s mistake', async () => {
  const page = await openApp();
  await control('POST', '/rules', { path: '/v1/auth/sign-in', times: 1, status: 500 });
  await enterCredentials(page, 'carol');
  await page.getByText('Error occurred. Please try again later.').waitFor();
  // The rule has no limit of times, because the browser repeats a lost request by itself.
  const noConnection = page.getByText('No connection to the server. Check your internet and try again.');
  await control('POST', '/rules', { path: '/v1/auth/sign-in', drop: true });
  await press(page, 'Sign in');
  await noConnection.waitFor();
  // Lifted so that the password step can pass. The second step posts to the same path, so the rule
  // may return only when the code has been typed.
  await control('DELETE', '/rules');

  await press(page, 'Sign in');
  await press(page, 'Continue');
  await page.keyboard.type('123456');
  await control('POST', '/rules', { path: '/v1/auth/sign-in', drop: true });
  await page.keyboard.press('Enter');
  await noConnection.waitFor();
  // A lost connection says nothing about the code, so its digits stay, here the 6 of 123456. After
  // a wrong code the boxes are emptied instead.
  expect(await page.getByLabel('Digit 6 of 6').inputValue()).toBe('6');
});

test('the user can go back and sign in again while the service doesn’t answer', async () => {
  const page = await openApp();
  await control('POST', '/rules', { path: '/v1/auth/sign-in', hold: true, times: 1 });
  await enterCredentials(page, 'alice');
  // The first request must have used up the rule, which works one time, before the user goes back.
  // Otherwise the second sign-in could be the one that is held.
  await expect.poll(getPaths).toContain('POST /v1/auth/sign-in');
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByLabel('Email address').press('Enter');
  await page.getByLabel('Your password').fill('Vorlix#2024');
  await press(page, 'Sign in');
  await isInMail();
});

test('the user stays signed in after a reload', async () => {
  const page = await signIn('mia');
  await isInMail();
  // Requests from before the reload are skipped by this count, since the mailboxes were already
  // asked for once.
  const { length } = await getPaths();
  await page.reload();
  await expect.poll(async () => (await getPaths()).slice(length)).toContain('GET /v1/mailboxes');
});

test('adding an account can be cancelled at every step', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Profile', exact: true }).click();
  await press(page, 'Add new account');
  await page.getByText('Another account').click();
  await page.getByLabel('Email address').fill('bob');
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').waitFor();

  const pressBack = () => page.evaluate(() => window.vorlixDevice?.pressBack());
  // The first Back returns to the address with what was typed, the second leaves the sign-in, and
  // the account that was there before can still be opened.
  await pressBack();
  expect(await page.getByLabel('Email address').inputValue()).toBe('bob');
  await pressBack();
  await page.getByText('Alice Hart').last().click();
  await page.getByText('Key handover').waitFor();
});

/*
 * Drives the sign-up and the recovery of accounts through the application's screens, while control
 * requests to the service disturb the traffic: they drop or hold answers, expire sessions and move
 * the service's time. The helpers each perform one stretch of these flows and rely on the page
 * being at the right step, so their order in a test is the order of the screens. What one step
 * yields, such as a seed phrase or a new password, is used in a later one to show that the account
 * and its old mail are still within reach.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { BOB, CAROL } from '../service/seed/accounts';
import { totpCode } from '../service/world/totp';
import { loseAccount } from './accounts';
import { control, getRequests, loseNextAnswer, openApp, service, signIn } from './app';
import { tapAfterPaging } from './touch';

/**
 * Has to agree with the secret that the service holds for Carol, or the codes of
 * `typeAuthenticatorCode` are refused.
 */
const CAROL_SECRET = 'JBSWY3DPEHPK3PXP';

/**
 * Of several buttons with this name, the last in the document is clicked; without `last()`
 * Playwright would throw on more than one match. It ignores `exact` for a regular expression, so a
 * pattern needs its own anchor, as in `/^Encrypt:/`.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
/**
 * The body of a message is in an iframe, which the page's own locators don't look into. Writing
 * and reading both go through here.
 */
const getLetter = (page: Page) => page.locator('iframe[title="Message"]').first().contentFrame();

/**
 * `submit` is the name of the button, which differs between the flows: "Continue" at sign-up, "Set
 * password" in a recovery.
 */
async function choosePassword(page: Page, password: string, submit: string): Promise<void> {
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByLabel('Confirm').fill(password);
  await press(page, submit);
}

async function typeMailedCode(page: Page, login: string): Promise<void> {
  // Enter without a complete code does nothing.
  await page.getByLabel('Code of 6 digits').press('Enter');
  // The key press above also waits for the field, so the code is fetched only once its step is on
  // screen.
  const { code } = await control<{ code: string }>('GET', `/codes?login=${login}`);
  await page.getByLabel('Code of 6 digits').fill(code);
}

async function writeSealedLetter(page: Page, to: string, subject: string, password: string): Promise<void> {
  await press(page, 'Compose');
  await page.getByLabel('Subject').fill(subject);
  // The keyboard types into whatever has the focus, also inside a frame, so this click has to come
  // before the text.
  await getLetter(page).locator('[contenteditable="true"]').click();
  await page.keyboard.type('The key lies under the stone.');
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(to);
  await page.keyboard.press('Enter');
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Vorlix encryption' }).click();
  await page.getByLabel('Password', { exact: true }).fill(password);
  await press(page, 'Enable Secure Mode');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  // Adds 71 seconds to the service's time without waiting for them. It follows the notice that the
  // message was sent, and callers look for the letter only afterwards.
  await control('POST', '/time', { addMs: 71_000 });
}

/**
 * The password must be the one that is valid now, not the one in use when the letter was written:
 * the first test writes with "Meadow#1" and reads with "Valley#22". The text awaited at the end is
 * the one that `writeSealedLetter` types.
 */
async function readSealedLetter(page: Page, subject: string, password: string): Promise<void> {
  await page.getByRole('tab', { name: /Sent/ }).click();
  await tapAfterPaging(page, page.getByText(subject).first());
  await page.getByLabel('Password', { exact: true }).fill(password);
  await press(page, 'Submit');
  await getLetter(page).getByText('The key lies under the stone.').waitFor();
}

async function signInAnew(page: Page, password: string): Promise<void> {
  await press(page, 'Sign in now!');
  // The address isn't typed, because the recovery has left it in the field; Enter submits it as it
  // stands.
  await page.getByLabel('Email address').last().press('Enter');
  await page.getByLabel('Your password').fill(password);
  await page.keyboard.press('Enter');
  await press(page, 'Remind me later');
}

test('a new account keeps its sealed mail after lost answers and a lost password', async () => {
  const page = await openApp();
  await press(page, 'Sign up');
  await page.getByLabel('Name').fill('Nora Field');
  await press(page, 'Submit');
  await page.getByLabel('Your mail address').fill('Nora.Field');
  // The first check gets no answer, so the page has to show an error and let the user try again.
  await control('POST', '/rules', { path: '/sign-up/check', drop: true });
  await press(page, 'Submit');
  await page.getByText('Error occurred. Please try again later.').waitFor();
  await control('DELETE', '/rules');
  // The late answer about the first name must not count for the second.
  await control('POST', '/rules', { path: '/sign-up/check', hold: true });
  // This name is submitted while answers are held. The field then changes to "Nora.Field", and
  // deleting the rule lets the answer about "nora.fields" arrive when that name is no longer in
  // the field.
  await page.getByLabel('Your mail address').fill('nora.fields');
  await press(page, 'Submit');
  await page.getByLabel('Your mail address').fill('Nora.Field');
  await control('DELETE', '/rules');
  // Goes back to the step of the name and forward again with Enter alone, so both fields must have
  // kept their text.
  await press(page, 'Back');
  await page.getByLabel('Name').press('Enter');
  await page.getByLabel('Your mail address').press('Enter');
  await choosePassword(page, 'Meadow#1', 'Continue');
  await press(page, "I understand Seed Phrase's importance");
  const words = await page.getByRole('listitem').allInnerTexts();
  // Only the last line of each list item belongs to the phrase: an item with "3" on one line and
  // "river" on the next gives "river". The phrase has to be read before the next button leaves
  // this step, as the recovery below depends on it.
  const phrase = words.map((word) => word.split('\n').at(-1)).join(' ');
  await press(page, 'Download & Proceed');
  // The rule must be in place before the button sends the request. The sign-up has to go on
  // although its answer is lost.
  await loseNextAnswer('/v1/auth/sign-up$');
  await press(page, 'OK');

  await page.getByRole('textbox', { name: 'Recovery email' }).fill('nora@backup.example');
  // After a long pause on this page the new account's session has expired.
  await control('POST', '/sessions/expire', { userId: 'u_nora.field', refresh: 'ok' });
  await loseNextAnswer('/recovery-email/set');
  await press(page, 'Next');
  await page.getByLabel('Code of 6 digits').waitFor();
  // The step before may have renewed the session, so it is expired once more to make the
  // verification meet an expired one too.
  await control('POST', '/sessions/expire', { userId: 'u_nora.field', refresh: 'ok' });
  await loseNextAnswer('/recovery-email/verify');
  // The address was typed as "Nora.Field", but the service knows the login in lower case, as in
  // the id "u_nora.field".
  await typeMailedCode(page, 'nora.field');
  await press(page, 'Sign in Now');
  await press(page, 'Remind me later');
  await writeSealedLetter(page, 'alice@vorlix.example', 'Where the key is', 'Meadow#1');
  const alice = await service.signedIn('alice');
  const { results } = (await alice.get('/v1/mailboxes/alice-inbox/messages?search=key')).body;
  expect(results).toContainEqual(expect.objectContaining({ encryptionType: 'v2v' }));

  // This page starts at the sign-in instead of the mailbox, so the recovery has to work with the
  // phrase alone.
  const other = await openApp();
  const forgetPassword = async (method: string) => {
    await other.getByLabel('Email address').fill('nora.field');
    await other.keyboard.press('Enter');
    await press(other, 'Forgot password?');
    await other.getByRole('radio', { name: method }).click();
    await press(other, 'Choose');
  };
  await forgetPassword('Seed phrase');
  await other.getByLabel('Your Seed Phrase').fill(phrase);
  await press(other, 'Submit');
  // Although this answer is lost, the new password must count: the sign-in and the sealed letter
  // after it both use "Valley#22".
  await loseNextAnswer('/v1/auth/recovery$');
  await choosePassword(other, 'Valley#22', 'Set password');
  await signInAnew(other, 'Valley#22');
  await readSealedLetter(other, 'Where the key is', 'Valley#22');
});

test('the error of a field is visible above the keyboard', async () => {
  // The low viewport stands for the space that is left while a keyboard is open.
  const page = await openApp({ viewport: { width: 360, height: 380 } });
  await press(page, 'Sign up');
  await press(page, 'Submit');
  const message = await page.getByText('This field cannot be empty').boundingBox();
  const button = await page.getByRole('button', { name: 'Submit', exact: true }).last().boundingBox();
  // Coordinates grow downwards, so the lower edge of the message may not lie below the upper edge
  // of the button. A message at 200 with a height of 20 ends at 220 and fits above a button at
  // 230.
  expect(message!.y + message!.height).toBeLessThanOrEqual(button!.y);
});

/**
 * Leaves the page at the sign-in for a further account, while the present one stays signed in.
 */
async function addAnotherAccount(page: Page): Promise<void> {
  await press(page, 'Profile');
  await press(page, 'Add new account');
  await page.getByText('Another account').click();
}

/** Signs up while Alice is signed in. The new account exists at the service, but not yet on the device. */
async function signUpBesideAlice(): Promise<Page> {
  const page = await signIn('alice');
  await addAnotherAccount(page);
  await press(page, 'Sign up');
  await page.getByLabel('Name').fill('Nora Field');
  await press(page, 'Submit');
  await page.getByLabel('Your mail address').fill('nora.field');
  await press(page, 'Submit');
  await choosePassword(page, 'Meadow#1', 'Continue');
  await press(page, "I understand Seed Phrase's importance");
  await press(page, 'Download & Proceed');
  await press(page, 'OK');
  // This field comes after the sign-up has been answered, so callers can rely on the account
  // existing at the service.
  await page.getByRole('textbox', { name: 'Recovery email' }).waitFor();
  return page;
}

test('a sign-up removes no account after another window has added the last ones', async () => {
  const page = await signUpBesideAlice();
  const other = await page.context().newPage();
  // Pages of one origin share their local storage, so this one can change the list of accounts as
  // another window would.
  await other.goto(`${service.url}/dev/requests`);
  const listAccounts = () =>
    other.evaluate(() => JSON.parse(localStorage.getItem('default/vorlix-auth-accounts') ?? '[]'));
  const accounts = await listAccounts();
  // Alice's entry and four copies with ids of their own make five, the limit that the message
  // below names.
  for (const userId of ['2', '3', '4', '5']) accounts.push({ ...accounts[0], userId, mainAddress: userId });
  await other.evaluate(
    (list) => localStorage.setItem('default/vorlix-auth-accounts', list),
    JSON.stringify(accounts),
  );
  await press(page, 'Skip');
  // Only here would the new account be added to the device as the sixth. The application must
  // therefore go by the list as it is stored now, not as it was when the sign-up began.
  await press(page, 'Sign in Now');
  await page.getByText('You can add up to 5 accounts. Remove one to add another.').waitFor();
  expect(await listAccounts()).toHaveLength(5);
});

test('a sign-up can be finished although another device signs out the account on screen', async () => {
  const page = await signUpBesideAlice();
  await page.getByRole('textbox', { name: 'Recovery email' }).fill('nora@backup.example');
  // Holding this answer keeps the sign-up in the middle of a step while Alice loses her session.
  await control('POST', '/rules', { path: '/recovery-email/set', hold: true });
  await press(page, 'Next');
  await loseAccount(page, 'alice');
  await page.getByText('alice@vorlix.example was signed out').waitFor();
  // The notice about Alice is already on screen when the held answer arrives, and the sign-up must
  // still go on to the code.
  await control('DELETE', '/rules');
  await typeMailedCode(page, 'nora.field');
  await press(page, 'Sign in Now');
  await press(page, 'Remind me later');
  await page.getByText('Welcome to Vorlix Mail!').first().waitFor();
});

test('the account on screen can be recovered although it is signed out meanwhile', async () => {
  const page = await signIn('bob');
  await addAnotherAccount(page);
  await page.getByLabel('Email address').fill('bob');
  await page.keyboard.press('Enter');
  await press(page, 'Forgot password?');
  // No method is chosen here, since the seed phrase is the one selected at first.
  await press(page, 'Choose');
  await page.getByLabel('Your Seed Phrase').fill(BOB.phrase);
  await press(page, 'Submit');
  await choosePassword(page, 'Valley#22', 'Set password');
  // Bob may lose his session only after the recovery is complete; otherwise the test would
  // interrupt the recovery itself.
  await page.getByText('Account restored').waitFor();
  await loseAccount(page, 'bob');
  await page.getByText('bob@vorlix.example was signed out').waitFor();
  await press(page, 'Sign in now!');
  expect(await page.getByLabel('Email address').last().inputValue()).toBe('bob');
});

test('members of an organization are told that recovery by e-mail may lose its key', async () => {
  const page = await openApp();
  await page.getByLabel('Email address').fill('olivia@acme.example');
  await page.keyboard.press('Enter');
  await press(page, 'Forgot password?');
  await page.getByRole('radio', { name: 'Recovery email' }).click();
  await press(page, 'Choose');
  await page.getByText('If you own the organization, its escrow key will be lost').waitFor();
});

/**
 * Stops before the second "Continue with email", which asks the service for a code, so that a
 * caller can first put a rule on that request.
 */
async function recoverByEmail(): Promise<Page> {
  const page = await openApp();
  await page.getByLabel('Email address').fill('carol');
  await page.keyboard.press('Enter');
  await press(page, 'Forgot password?');
  await page.getByRole('radio', { name: 'Recovery email' }).click();
  await press(page, 'Choose');
  await press(page, 'Continue with email');
  await page.getByRole('checkbox').click();
  return page;
}

async function typeAuthenticatorCode(page: Page): Promise<void> {
  // The field for the mailed code has the same label, so without this wait the code could land in
  // the step before. It is computed right before typing, because such codes hold only for a short
  // time.
  await page.getByText('Enter the 6-digit code from your authenticator app').waitFor();
  await page.getByLabel('Code of 6 digits').fill(totpCode(CAROL_SECRET, Date.now()));
}

test('if the answer to both codes is lost, the user can have another code mailed', async () => {
  const page = await recoverByEmail();
  await press(page, 'Continue with email');
  await typeMailedCode(page, 'carol');
  // Only this answer has the permission to set new keys, and the mailed code can't be used again.
  await control('POST', '/rules', { path: '/recovery-email/verify-code', after: true, drop: true });
  await typeAuthenticatorCode(page);
  await page.getByText('Error occurred. Please try again later.').waitFor();
  await control('DELETE', '/rules');
  // The service has already used up the verification whose answer was dropped, so a second try can
  // only be told that none is pending.
  await typeAuthenticatorCode(page);
  await page.getByText('No pending verification. Request a new code').waitFor();
  // The name is matched by its start, so the button counts with or without a countdown behind the
  // word.
  await page.getByRole('button', { name: /^Resend/ }).waitFor();
});

test('a code from the last minute leads to its step, with the wait that the service names', async () => {
  const body = { error: 'Cooldown active', retry_after: 24 };
  // The service refuses to send another code, yet the page has to go on, because the code mailed
  // before can still be typed.
  await control('POST', '/rules', { path: '/recovery-email/initiate', status: 400, body });
  const page = await recoverByEmail();
  await press(page, 'Continue with email');
  // Seconds pass while the test runs, so anything from 10 to 24 is accepted: `1\d` covers 10 to 19
  // and `2[0-4]` covers 20 to 24. A full minute would fail, as it ignores the 24 of the answer.
  await page.getByRole('button', { name: /^Resend in (1\d|2[0-4])$/ }).waitFor();
  await press(page, 'Back');
  await press(page, 'Choose');
  await page.getByRole('checkbox').click();
  await press(page, 'Continue with email');
  await page.getByLabel('Code of 6 digits').waitFor();
  // The second way to the code must not ask the service again while the wait is running, so the
  // log has just the first request.
  expect((await getRequests()).filter(({ path }) => path.endsWith('/initiate'))).toHaveLength(1);
});

test('recovery by e-mail sets a new seed phrase, or the old one again, which opens old mail', async () => {
  // `readSealedLetter` looks in the "Sent" tab and waits for exactly this text, so the letter is
  // put there although Bob is its sender.
  const sealed = {
    subject: 'Minutes',
    html: '<p>The key lies under the stone.</p>',
    folder: 'Sent Mail',
    v2v: true,
  };
  await control('POST', '/messages', {
    to: 'carol',
    from: { name: 'Bob Stone', address: 'bob@vorlix.example' },
    ...sealed,
  });
  const page = await recoverByEmail();
  await loseNextAnswer('/recovery-email/initiate');
  await press(page, 'Continue with email');
  await typeMailedCode(page, 'carol');
  await typeAuthenticatorCode(page);
  await choosePassword(page, 'Valley#22', 'Set password');
  // Entering the phrase that Carol already had, instead of taking a new one, is what lets the
  // letter from before the reset be opened at the end.
  await press(page, 'Use your own seed phrase');
  await page.getByLabel('Your Seed Phrase').fill(CAROL.phrase);
  await press(page, 'Save & Proceed');
  await press(page, 'Download & Proceed');
  await loseNextAnswer('/reset-password');
  await press(page, 'OK');
  await press(page, 'Sign in now!');
  expect(await page.getByLabel('Email address').last().inputValue()).toBe('carol');
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').fill('Valley#22');
  await page.keyboard.press('Enter');
  // The password alone doesn't complete this sign-in, unlike in `signInAnew`: the phrase is asked
  // for as well. The space bar selects the focused radio button.
  await page.getByRole('radio', { name: 'Seed phrase' }).press('Space');
  await press(page, 'Continue');
  await page.getByLabel('Your Seed Phrase').fill(CAROL.phrase);
  await press(page, 'Sign in');
  await press(page, 'Remind me later');
  await readSealedLetter(page, 'Minutes', 'Valley#22');
});

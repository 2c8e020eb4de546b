/*
 * Drives the activation of an invited member on a real page, while rules posted to the service
 * decide which requests are refused, held back or lose their answers. A member comes in through an
 * invitation link or with a one-time password, chooses a password, is shown the words of a seed
 * phrase and confirms them. That confirmation sends the keys, together with a copy encrypted for
 * the organisation. The first two tests then take that copy from the service's record of requests
 * and open it with the owner's key. A rule without `times` stays in force until it is deleted, so
 * the order of `control` calls and presses matters.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ESCROW, NOAH, OLIVIA } from '../service/seed/accounts';
import { decryptECIES, deriveWorkspaceEscrowWallet, isSeedPhrase } from '../src/accounts/keys';
import { control, getRequests, openApp } from './app';

const PASSWORD = 'Riverbed#31';

/**
 * Playwright refuses to click when several elements match, so `last` picks the one that comes
 * latest in the document.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const openLink = (page: Page, url: string) =>
  page.evaluate((link) => window.vorlixDevice?.openLink(link), url);
/**
 * A negative `secondsLeft` makes a link that has already expired. Another value than the default
 * makes a link that differs from the one opened before.
 */
const openInvitation = (page: Page, secondsLeft = 3600) => {
  // The link counts in whole seconds, `Date.now()` in milliseconds: 1,700,000,000,500 becomes
  // 1,700,000,000, and the default then gives 1,700,003,600.
  const expiredAt = Math.floor(Date.now() / 1000) + secondsLeft;
  const address = encodeURIComponent(NOAH.address);
  return openLink(
    page,
    `https://vorlix.example/app/auth/invitation?token=${NOAH.invitation}&address=${address}&expiredAt=${expiredAt}`,
  );
};

/**
 * Ends on the page that lists the words, with nothing sent yet. The callers read the words there
 * or go on with "Download & Proceed".
 */
async function choosePassword(page: Page): Promise<void> {
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByLabel('Confirm').fill(PASSWORD);
  await press(page, 'Continue');
  await press(page, "I understand Seed Phrase's importance");
}

const NOT_KNOWN = "We can't tell yet whether your account was activated.";

/**
 * The service carries out the request, but its answer is lost. The application can't find out the result until the
 * rules are deleted.
 */
async function loseTrackOf(path: string): Promise<void> {
  await control('POST', '/rules', { path, after: true, drop: true });
  await control('POST', '/rules', { path: '/v1/auth/sign-in-seed', drop: true });
}

/**
 * The reminder has to be dismissed first. The address in the profile then shows that it is Noah's
 * account that got in.
 */
async function expectNoahInHisMail(page: Page): Promise<void> {
  await press(page, 'Remind me later');
  await press(page, 'Profile');
  await page.getByText(NOAH.address).first().waitFor();
}

/** Opens the copy of the member's key with the organisation's key. */
async function openCopyAsOwner(): Promise<string> {
  // An attempt that was refused may have sent a copy as well, so the newest request that has one
  // counts.
  const sent = (await getRequests()).findLast(({ body }) =>
    Boolean((body as { encryptedByWorkspaceKeySeedPhrase?: string })?.encryptedByWorkspaceKeySeedPhrase),
  );
  const copy = (sent?.body as Record<string, string> | undefined)?.encryptedByWorkspaceKeySeedPhrase;
  const owner = deriveWorkspaceEscrowWallet(OLIVIA.phrase, ESCROW.derivePath);
  return decryptECIES(copy ?? '', owner.privateKey);
}

test('an invited member gets in although answers are lost, and the owner’s phrase opens the copy', async () => {
  await control('POST', '/reset', { escrow: true });
  const page = await openApp();
  await page.getByLabel('Email address').waitFor();
  // Without an answer about the invitation the member may still begin. The service checks it again at the end.
  await control('POST', '/rules', { path: '/v1/auth/invite/check', after: true, drop: true });
  await openInvitation(page);
  await choosePassword(page);
  await control('DELETE', '/rules');
  // The text of an item holds more than the word, and the word is its last line: "1\napple" gives
  // "apple" in the comparison below.
  const words = await page.getByRole('listitem').allInnerTexts();
  // Going back and forth must not make a new phrase, as the member may already have written these
  // words down.
  await press(page, 'Back');
  await press(page, "I understand Seed Phrase's importance");
  expect(await page.getByRole('listitem').allInnerTexts()).toEqual(words);

  await press(page, 'Download & Proceed');
  // The rules are set before "OK" because that press sends the keys.
  await loseTrackOf('/v1/auth/invite/accept');
  await press(page, 'OK');
  await page.getByText(NOT_KNOWN).waitFor();
  await openInvitation(page, 7200);
  // Any web page can open this link, so it must not lose the phrase that was sent.
  await openLink(page, 'vorlixmail://invitation');
  await page.getByText('Invitation expired').waitFor();
  // Two steps lie over the activation that waits for its result: the notice of the bare link, and
  // the first step of the second invitation.
  for (const _step of ['from the notice', 'from the first step']) await press(page, 'Back');
  await control('DELETE', '/rules');
  await expectNoahInHisMail(page);
  const phrase = await openCopyAsOwner();
  expect(isSeedPhrase(phrase)).toBe(true);
  expect(words.map((word) => word.split('\n').at(-1)).join(' ')).toBe(phrase);

  await press(page, 'Close profile');
  await openInvitation(page, 3000);
  await page.getByText('This account is already activated.').waitFor();
  await page.getByRole('button', { name: NOAH.address }).click();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});

test('a one-time password leads to a member’s own, also when the organisation changes its key', async () => {
  await control('POST', '/reset', { escrow: true });
  const page = await openApp();
  await page.getByLabel('Email address').fill(NOAH.address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').fill(NOAH.oneTimePassword);
  await page.keyboard.press('Enter');
  await choosePassword(page);
  // Only the first attempt is refused. The test presses "OK" once, so the application itself has
  // to try again with the organisation's current key.
  const refusal = { status: 409, body: { error: 'Incorrect workspace public key' } };
  await control('POST', '/rules', { path: '/v1/auth/member/activate', times: 1, ...refusal });
  await press(page, 'Download & Proceed');
  await loseTrackOf('/v1/auth/member/activate');
  await press(page, 'OK');
  await page.getByText(NOT_KNOWN).waitFor();
  // The keys have been sent, so going back can't change them. The member can only leave or stay.
  await press(page, 'Back');
  await press(page, 'Stay');
  await control('DELETE', '/rules');
  await expectNoahInHisMail(page);
  expect(isSeedPhrase(await openCopyAsOwner())).toBe(true);
});

test('a member who needs longer than the sign-in is valid finds the same words again', async () => {
  await control('POST', '/reset', { escrow: true });
  const page = await openApp();
  // Fills in no address: after the session expires, the application asks just for the password
  // again.
  const signInOnce = async () => {
    await page.getByLabel('Your password').fill(NOAH.oneTimePassword);
    await page.keyboard.press('Enter');
    await choosePassword(page);
  };
  const readWords = () => page.getByRole('listitem').allInnerTexts();
  await page.getByLabel('Email address').fill(NOAH.address);
  await page.keyboard.press('Enter');
  await signInOnce();
  const words = await readWords();
  await control('POST', '/rules', { path: '/v1/auth/member/activate', times: 1, status: 401, body: {} });
  await press(page, 'Download & Proceed');
  await press(page, 'OK');
  await page.getByText('The session has expired.').waitFor();
  await signInOnce();
  expect(await readWords()).toEqual(words);

  // Without the words, the application can only say that it shows others.
  await page.reload();
  await page.getByLabel('Email address').fill(NOAH.address);
  await page.keyboard.press('Enter');
  await signInOnce();
  await page.getByText('These words are new').waitFor();
  // The earlier attempt was refused with 401, so no phrase belongs to the account yet and the new
  // words can still activate it.
  expect(await readWords()).not.toEqual(words);
  await press(page, 'Download & Proceed');
  await press(page, 'OK');
  await expectNoahInHisMail(page);
});

test('an expired invitation says what to do, also when it opens during another task', async () => {
  const page = await openApp();
  await press(page, 'Sign up');
  await page.getByText('Create a Vorlix Mail account').waitFor();
  await openInvitation(page, -1);
  await page.getByText('Invitation expired').waitFor();
  await press(page, 'I have temporary password');
  // The address comes from the link, so the member needn't type it.
  expect(await page.getByLabel('Email address').last().inputValue()).toBe(NOAH.address);
  // This link is still valid. What stops the member now is the missing escrow key, since this test
  // doesn't reset the service with `escrow: true`.
  await openInvitation(page);
  await page.getByText('Activation is impossible until the owner uploads the escrow key.').waitFor();
});

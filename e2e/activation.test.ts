import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ESCROW, NOAH, OLIVIA } from '../service/seed/accounts';
import { decryptECIES, deriveWorkspaceEscrowWallet, isSeedPhrase } from '../src/accounts/keys';
import { control, getRequests, openApp } from './app';

const PASSWORD = 'Riverbed#31';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const openLink = (page: Page, url: string) =>
  page.evaluate((link) => window.vorlixDevice?.openLink(link), url);
const openInvitation = (page: Page, secondsLeft = 3600) => {
  const expiredAt = Math.floor(Date.now() / 1000) + secondsLeft;
  const address = encodeURIComponent(NOAH.address);
  return openLink(
    page,
    `https://vorlix.example/app/auth/invitation?token=${NOAH.invitation}&address=${address}&expiredAt=${expiredAt}`,
  );
};

async function choosePassword(page: Page): Promise<void> {
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByLabel('Confirm').fill(PASSWORD);
  await press(page, 'Continue');
  await press(page, "I understand Seed Phrase's importance");
}

const NOT_KNOWN = "We can't tell yet whether your account was activated.";

/** The service does it, the answer is lost, and nobody can ask until the rules are gone. */
async function loseTrackOf(path: string): Promise<void> {
  await control('POST', '/rules', { path, after: true, drop: true });
  await control('POST', '/rules', { path: '/v1/auth/sign-in-seed', drop: true });
}

async function expectNoahInHisMail(page: Page): Promise<void> {
  await press(page, 'Remind me later');
  await press(page, 'Profile');
  await page.getByText(NOAH.address).first().waitFor();
}

/** What the organisation can do with the copy that came with the activation. */
async function openCopyAsOwner(): Promise<string> {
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
  // Without an answer the member may begin: the invitation is looked at again in the end.
  await control('POST', '/rules', { path: '/v1/auth/invite/check', after: true, drop: true });
  await openInvitation(page);
  await choosePassword(page);
  await control('DELETE', '/rules');
  const words = await page.getByRole('listitem').allInnerTexts();
  await press(page, 'Back');
  await press(page, "I understand Seed Phrase's importance");
  expect(await page.getByRole('listitem').allInnerTexts()).toEqual(words);

  await press(page, 'Download & Proceed');
  await loseTrackOf('/v1/auth/invite/accept');
  await press(page, 'OK');
  await page.getByText(NOT_KNOWN).waitFor();
  await openInvitation(page, 7200);
  // Any web page can open this one. The phrase that was sent waits below.
  await openLink(page, 'vorlixmail://invitation');
  await page.getByText('Invitation expired').waitFor();
  for (const _step of ['from the notice', 'from the first step']) await press(page, 'Back');
  await control('DELETE', '/rules');
  await expectNoahInHisMail(page);
  const phrase = await openCopyAsOwner();
  expect(isSeedPhrase(phrase)).toBe(true);
  expect(words.map((word) => word.split('\n').at(-1)).join(' ')).toBe(phrase);
});

test('a one-time password leads to a member’s own, also when the organisation changes its key', async () => {
  await control('POST', '/reset', { escrow: true });
  const page = await openApp();
  await page.getByLabel('Email address').fill(NOAH.address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').fill(NOAH.oneTimePassword);
  await page.keyboard.press('Enter');
  await choosePassword(page);
  const refusal = { status: 409, body: { error: 'Incorrect workspace public key' } };
  await control('POST', '/rules', { path: '/v1/auth/member/activate', times: 1, ...refusal });
  await press(page, 'Download & Proceed');
  await loseTrackOf('/v1/auth/member/activate');
  await press(page, 'OK');
  await page.getByText(NOT_KNOWN).waitFor();
  // What was sent can't be changed any more, only left.
  await press(page, 'Back');
  await press(page, 'Stay');
  await control('DELETE', '/rules');
  await expectNoahInHisMail(page);
  expect(isSeedPhrase(await openCopyAsOwner())).toBe(true);
});

test('an invitation that has expired says what to do, also in the middle of something else', async () => {
  const page = await openApp();
  await press(page, 'Sign up');
  await page.getByText('Create a Vorlix Mail account').waitFor();
  await openInvitation(page, -1);
  await page.getByText('Invitation expired').waitFor();
  await press(page, 'I have temporary password');
  expect(await page.getByLabel('Email address').last().inputValue()).toBe(NOAH.address);
  await openInvitation(page);
  await page.getByText('Activation is impossible until the owner uploads the escrow key.').waitFor();
});

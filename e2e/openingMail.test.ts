import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, signIn } from './app';

/** The inbox comes first; the folder beside it may hold a message of the same conversation. */
const open = (page: Page, subject: string) => page.getByText(subject, { exact: true }).first().click();

/** Another screen covers the list. */
const hasLeftList = (page: Page) =>
  page.getByRole('button', { name: 'Compose' }).waitFor({ state: 'hidden' });

const countSeen = async () =>
  (await getRequests()).filter(({ method, body }) => method === 'PATCH' && (body as { seen?: boolean }).seen)
    .length;

test.each([
  ['a message', 'Your verification code'],
  ['a conversation', 'Re: Dinner on Friday'],
])('%s opens with a tap and is read from then on', async (_case, subject) => {
  const page = await signIn('alice');
  await open(page, subject);
  await hasLeftList(page);
  await expect.poll(countSeen).toBe(1);
});

test('a letter that is thrown away as soon as it opens counts as read, also when it comes back', async () => {
  const page = await signIn('alice');
  await open(page, 'Invoice 117');
  await page.getByRole('button', { name: 'Trash', exact: true }).click();
  await page.getByRole('button', { name: 'Undo' }).click();
  await expect.poll(countSeen).toBe(1);
  await page.getByRole('tab', { name: 'Inbox, 13 unread' }).waitFor();
  await page.getByRole('tab', { name: 'Trash', exact: true }).waitFor();
});

test('the list is found as it was left, and reading asks for no more of it', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover', { exact: true }).waitFor();
  const row = page.getByText('Meeting points', { exact: true });
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 1900);
  await row.hover();
  const countPages = async () =>
    (await getRequests()).filter(({ path }) => path.endsWith('alice-inbox/messages')).length;
  const [place, pages] = [await row.boundingBox(), await countPages()];

  await row.click();
  await page.frameLocator('iframe[title="Message"]').getByText('one=1').waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  expect(await row.boundingBox()).toEqual(place);
  expect(await countPages()).toBe(pages);
});

/** A folder takes a moment to come to rest before its rows can be tapped. */
async function openDraft(page: Page, isOpened: () => Promise<boolean>): Promise<void> {
  await page.getByText('Drafts', { exact: true }).click();
  await expect
    .poll(async () => {
      if (!(await isOpened())) await page.getByText('Re: Meeting points', { exact: true }).click();
      return isOpened();
    })
    .toBe(true);
}

test('a draft opens for writing', async () => {
  const page = await signIn('alice');
  await openDraft(page, () => page.getByRole('button', { name: 'Compose' }).isHidden());
  expect(await countSeen()).toBe(0);
});

test('a draft that cannot be had says so, and no empty message takes its place', async () => {
  const page = await signIn('alice');
  await control('POST', '/rules', { path: 'alice-drafts/messages/301', status: 500 });
  await openDraft(page, () => page.getByText('Could not open draft. Please try again.').isVisible());
  expect(await page.getByRole('button', { name: 'Compose' }).isVisible()).toBe(true);
});

test('mail between users asks for the account password once', async () => {
  const page = await signIn('alice');
  await open(page, 'Key handover');
  const password = page.getByLabel('Password', { exact: true });
  await password.fill('not it');
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByText('Incorrect password. Please try again.').waitFor();
  // Some keyboards add a blank.
  await password.fill(`${ACCOUNTS.alice.password} `);
  await page.getByRole('button', { name: 'Submit' }).click();
  await hasLeftList(page);
});

test('a message with a password opens with the right one alone, and no outage calls it wrong', async () => {
  const page = await signIn('alice');
  await open(page, 'Contract');
  await page.getByText('A flower and a digit').waitFor();
  const unlock = page.getByRole('button', { name: 'Unlock' });
  await unlock.click();
  await page.getByText('Password is required').waitFor();
  const password = page.getByLabel('Password', { exact: true });
  await password.fill('Rose 1');
  await unlock.click();
  await page.getByText('The password is incorrect. Please try again.').waitFor();

  await control('POST', '/rules', { path: 'encrypted-content', status: 503, times: 1 });
  await password.fill('Sunflower 7');
  await unlock.click();
  await page.getByText('Error occurred. Please try again later.').waitFor();
  await unlock.click();
  await hasLeftList(page);
});

test('an expired message says so, and counts as read', async () => {
  const page = await signIn('alice');
  await control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Ivan', address: 'ivan@petrov.example' },
    subject: 'Too late',
    password: 'x',
    expiredAt: '2020-01-01T00:00:00.000Z',
  });
  await open(page, 'Too late');
  await page.getByText('Message is expired').waitFor();
  await page.getByRole('button', { name: 'Got it!' }).click();
  await page.getByText('Message is expired').waitFor({ state: 'hidden' });
  await expect.poll(countSeen).toBe(1);
});

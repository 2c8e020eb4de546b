/*
 * Checks what follows when a user taps an entry in Alice's mailbox: it opens and becomes read,
 * asks for a password, or says why it can't be shown. The tests watch the screen for the outcome
 * and the service's log of requests for its side effects. Requests may come later than the change
 * on screen, so an expected mark as read is polled for. Control requests add messages or make a
 * single answer fail.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, signIn } from './app';

/**
 * Opens the message in the inbox, which is first in the page. The folder beside it may have a message of the same
 * conversation.
 */
const open = (page: Page, subject: string) => page.getByText(subject, { exact: true }).first().click();

/** Waits until another screen covers the list. */
const hasLeftList = (page: Page) =>
  page.getByRole('button', { name: 'Compose' }).waitFor({ state: 'hidden' });

/**
 * Counts requests, not messages, and leaves out those that set `seen` to false. The method is
 * compared first, so `seen` is looked up only in the body of a PATCH.
 */
const countSeen = async () =>
  (await getRequests()).filter(({ method, body }) => method === 'PATCH' && (body as { seen?: boolean }).seen)
    .length;

test.each([
  ['a message', 'Your verification code'],
  ['a conversation', 'Re: Dinner on Friday'],
])('%s opens with a tap and becomes read', async (_case, subject) => {
  const page = await signIn('alice');
  await open(page, subject);
  await hasLeftList(page);
  // A conversation, too, must be marked with a single request.
  await expect.poll(countSeen).toBe(1);
});

test('a message that is deleted as soon as it opens is read, also after Undo', async () => {
  const page = await signIn('alice');
  await open(page, 'Invoice 117');
  await page.getByRole('button', { name: 'Trash', exact: true }).click();
  await page.getByRole('button', { name: 'Undo' }).click();
  await expect.poll(countSeen).toBe(1);
  // Undo has to bring the message back as read, so it may not add to the unread ones in the inbox.
  // The exact name "Trash" below means that no number of unread messages is left there either.
  await page.getByRole('tab', { name: 'Inbox, 13 unread' }).waitFor();
  await page.getByRole('tab', { name: 'Trash', exact: true }).waitFor();
});

test('after reading, the list is at the same place and doesn’t load again', async () => {
  const page = await signIn('alice');
  // The list has to be filled before the wheel can scroll it.
  await page.getByText('Key handover', { exact: true }).waitFor();
  const row = page.getByText('Meeting points', { exact: true });
  // The wheel acts on what lies under the pointer, so the pointer is first moved over the list.
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 1900);
  // Playwright hovers only when an element has stopped moving and scrolls it into view if needed,
  // so the place measured below is final.
  await row.hover();
  // The path of a list ends in "messages", while that of a single message goes on with an id, as
  // in "alice-drafts/messages/301". Opening the message therefore doesn't raise this count.
  const countPages = async () =>
    (await getRequests()).filter(({ path }) => path.endsWith('alice-inbox/messages')).length;
  const [place, pages] = [await row.boundingBox(), await countPages()];

  await row.click();
  // The letter must have loaded before the way back, or the test would only cover a visit that was
  // broken off.
  await page.frameLocator('iframe[title="Message"]').getByText('one=1').waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  expect(await row.boundingBox()).toEqual(place);
  expect(await countPages()).toBe(pages);
});

/** Taps a draft until it opens, because taps don't count while the folder is still moving. */
async function openDraft(page: Page, isOpened: () => Promise<boolean>): Promise<void> {
  await page.getByText('Drafts', { exact: true }).click();
  await expect
    .poll(async () => {
      // Asks before each tap, since the tap of an earlier round may have worked after its own
      // check. Another tap would then look for the row on a screen that has gone.
      if (!(await isOpened())) await page.getByText('Re: Meeting points', { exact: true }).click();
      return isOpened();
    })
    .toBe(true);
}

test('a draft opens for writing', async () => {
  const page = await signIn('alice');
  await openDraft(page, () => page.getByRole('button', { name: 'Compose' }).isHidden());
  // Opening a draft must not send a mark as read.
  expect(await countSeen()).toBe(0);
});

test('a draft that can’t be loaded shows an error and no empty letter', async () => {
  const page = await signIn('alice');
  await control('POST', '/rules', { path: 'alice-drafts/messages/301', status: 500 });
  // Here the error message ends the tapping, in place of the opened draft.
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
  // Some keyboards add a blank behind a completed word.
  await password.fill(`${ACCOUNTS.alice.password} `);
  await page.getByRole('button', { name: 'Submit' }).click();
  await hasLeftList(page);
});

test('a message with a password opens only with the right one, and an outage isn’t reported as a wrong password', async () => {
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

  // The rule comes after the wrong password and holds for one request, so it meets only the first
  // try with the right one. The same password then works without being typed again.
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
  // The message counts as read although its content was never shown.
  await expect.poll(countSeen).toBe(1);
});

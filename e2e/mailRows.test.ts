/*
 * Drives the message list by touch, mouse and keys, and checks both what the user sees and which
 * changes reach the mail service. The helpers find a row by its subject, swipe at its current
 * height, and reduce the request log to the changes made to mailboxes. Tests compare that log as a
 * whole list, so a request too many fails them as much as a missing one. A refusal is prepared
 * through control before the swipe that meets it, and a session from service.signedIn acts as
 * another device.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';
import { doubleTap, findMiddle, findPlace, swipe } from './touch';

/** The subject of a row. */
const row = (page: Page, subject: string) => page.getByText(subject, { exact: true });

/**
 * Measures the middle of the subject's text at the time of the call, because rows move when others
 * disappear.
 */
async function getHeight(page: Page, subject: string): Promise<number> {
  const { y, height } = await findPlace(row(page, subject));
  return y + height / 2;
}

/**
 * Starts near the right edge, as a swipe from the middle of a row doesn't open it. The distance
 * decides the result: 120 uncovers the actions, 340 moves the row to the trash.
 */
const swipeLeft = async (page: Page, subject: string, distance: number) =>
  swipe(page, { x: 380, y: await getHeight(page, subject) }, { x: 380 - distance });
const swipeRight = async (page: Page, subject: string, distance: number) =>
  swipe(page, { x: 12, y: await getHeight(page, subject) }, { x: 12 + distance });

/**
 * Leaves out reads and requests outside the mailboxes, and keeps the order of the log, so a test
 * can compare sequences.
 */
const getChanges = async () =>
  (await getRequests())
    .filter(({ method, path }) => method !== 'GET' && path.startsWith('/v1/mailboxes'))
    .map(({ method, path, body }) => [method, path, body]);

const MOVES = '/v1/mailboxes/messages';

test('a row swiped all the way goes to the trash, and undo brings it back', async () => {
  const page = await signIn('alice');
  await swipeLeft(page, 'Your verification code', 340);
  await page.getByText('Moved to Trash').waitFor();
  await row(page, 'Your verification code').waitFor({ state: 'hidden' });
  // The toast doesn't cover the toolbar.
  await page.getByRole('button', { name: 'Filter' }).click({ trial: true });
  await page.getByRole('button', { name: 'Undo' }).click();
  await row(page, 'Your verification code').waitFor();
  const threads = ['t_alice_94'];
  // Undo is a second move, back to the inbox. Polling is needed because the row can be on screen
  // again before its request is logged.
  await expect.poll(getChanges).toEqual([
    ['PUT', MOVES, { destination: 'alice-trash', threads }],
    ['PUT', MOVES, { destination: 'alice-inbox', threads }],
  ]);
  expect(await page.evaluate(() => window.vorlixDevice?.haptics)).toContain('medium');
});

test('a row whose deletion the service refuses comes back, with an error', async () => {
  const page = await signIn('alice');
  // The rule has to exist before the swipe, and it refuses a single move.
  await control('POST', '/rules', { method: 'PUT', path: MOVES, status: 503, times: 1 });
  await swipeLeft(page, 'Your verification code', 340);
  await page.getByText('Failed to move message').waitFor();
  await row(page, 'Your verification code').waitFor();
  // A refused move must not also be announced as done.
  expect(await page.getByText('Moved to Trash').count()).toBe(0);
});

test('a row opens over its actions, one row at a time, and a tap on it closes it', async () => {
  const page = await signIn('alice');
  const more = page.getByRole('button', { name: 'More options' });
  await swipeLeft(page, 'Key handover', 120);
  await more.waitFor();
  await swipeLeft(page, 'Your verification code', 120);
  // Two buttons would mean that the first row stayed open when the second one was swiped.
  await expect.poll(() => more.count()).toBe(1);
  // The part of the swiped row that is still on screen.
  await page.touchscreen.tap(90, await getHeight(page, 'Your verification code'));
  await more.waitFor({ state: 'hidden' });
  // The list is still there, so the tap closed the row and didn't open its message. The empty list
  // of changes confirms that nothing was marked read either.
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  expect(await getChanges()).toEqual([]);

  // Leaving the folder closes an open row as well. After coming back, the row opens again and its
  // actions work.
  await swipeLeft(page, 'Key handover', 120);
  await page.getByRole('tab', { name: 'Sent' }).click();
  await more.waitFor({ state: 'hidden' });
  await page.getByRole('tab', { name: 'Inbox' }).click();
  await swipeLeft(page, 'Key handover', 120);
  await page.getByRole('button', { name: 'Move message to trash' }).click();
  await page.getByText('Moved to Trash').waitFor();
});

test('when an open row disappears, no other row is open in its place', async () => {
  const page = await signIn('alice');
  const more = page.getByRole('button', { name: 'More options' });
  await swipeLeft(page, 'Your verification code', 120);
  await more.waitFor();
  const elsewhere = await service.signedIn('alice');
  // Message 94 is the one whose row is open, so the row goes away without a touch on this page.
  await elsewhere.send('DELETE', '/v1/mailboxes/alice-inbox/messages/94');
  await more.waitFor({ state: 'hidden' });
  // A swipe changes the folder again.
  await expect
    .poll(async () => {
      // Repeated until it succeeds: the swipe runs across the list from 280 to 60, and the sent
      // message must then lie within the view of 392. Having a box isn't enough, since an element
      // beside the view has one too.
      await swipe(page, { x: 280, y: 500 }, { x: 60 });
      const sent = await page.getByText('To: Dana Fox').first().boundingBox();
      return sent !== null && sent.x < 392;
    })
    .toBe(true);
});

test('a swipe from the middle of a row doesn’t open its actions', async () => {
  const page = await signIn('alice');
  const y = await getHeight(page, 'Your verification code');
  await swipe(page, { x: 200, y }, { x: 120 });
  // This one starts at the edge but moves up by 60, which is scrolling and must leave the row
  // closed.
  await swipe(page, { x: 380, y }, { y: y - 60 });
  expect(await page.getByRole('button', { name: 'More options' }).count()).toBe(0);
});

test('a swipe to the right marks a row read, and its star is set with a tap', async () => {
  const page = await signIn('alice');
  await swipeRight(page, 'Your verification code', 220);
  // Thread, mailbox and uid together name the message that is marked read.
  const messages = [{ thread: 't_alice_94', mailbox: 'alice-inbox', uid: 94 }];
  await expect.poll(getChanges).toEqual([['PATCH', MOVES, { messages, seen: true }]]);
  // The folder has one unread message less.
  await page.getByText('13', { exact: true }).first().waitFor();

  const star = page.getByRole('button', { name: 'Mark message as starred' }).first();
  const { y } = await findPlace(star);
  await star.click();
  // Setting the star changes the button's name, so the old locator would now find the star of
  // another row. The equal height proves that the star was set in the row that was tapped.
  const starred = page.getByRole('button', { name: 'Remove message from starred' }).first();
  await expect.poll(async () => (await starred.boundingBox())?.y).toBe(y);
  await expect.poll(async () => (await getChanges()).length).toBe(2);
});

test('mouse and keyboard open the actions of a row in a menu', async () => {
  const page = await signIn('alice');
  await row(page, 'The week in pictures').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Move message to trash' }).click();
  await page.getByText('Moved to Trash').waitFor();
  await row(page, 'The week in pictures').waitFor({ state: 'hidden' });
});

test('a fresh code is copied from its row, and the user is told if the device refuses', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Copy code 482913' }).click();
  await page.getByText('Code copied').waitFor();
  expect(await page.evaluate(() => window.vorlixDevice?.getClipboard?.())).toBe('482913');

  await page.evaluate(() => {
    // Makes the next copy fail as it does when the device denies access to the clipboard.
    navigator.clipboard.writeText = () => Promise.reject(new Error('Not allowed'));
  });
  await page
    .getByRole('button', { name: /^Copy code/ })
    .first()
    .click();
  await page.getByText("Couldn't copy. Please try again.").waitFor();
  // The earlier success notice may still be leaving, so its absence is polled.
  await expect.poll(() => page.getByText('Code copied').count()).toBe(0);
});

test('selected rows move to a folder together', async () => {
  const page = await signIn('alice');
  await page.getByRole('checkbox', { name: 'Select message from Lockbox' }).first().click();
  // While something is selected, a click on another row adds it to the selection and doesn't open
  // the message.
  await row(page, 'The week in pictures').click();
  await page.getByRole('button', { name: 'Move to' }).click();
  await page.getByRole('dialog').getByText('Travel', { exact: true }).click();
  await page.getByText('Moved to Travel').waitFor();
  await row(page, 'The week in pictures').waitFor({ state: 'hidden' });
  // Both threads travel in one request, not in one request each.
  const threads = ['t_alice_94', 't_alice_86'];
  expect(await getChanges()).toEqual([['PUT', MOVES, { destination: 'alice-travel', threads }]]);
});

test('the second tap of a double tap presses nothing that appears in place of a deleted message', async () => {
  const page = await signIn('alice');
  // The place is measured once, before the first tap, so the second tap lands on the same spot
  // even if the button is gone. The exact name keeps "Trash" from also matching "Move message to
  // trash".
  const doubleTapOn = async (name: string) =>
    doubleTap(page, await findMiddle(page.getByRole('button', { name, exact: true }).last()));
  await swipeLeft(page, 'The week in pictures', 120);
  await doubleTapOn('Move message to trash');
  await row(page, 'The week in pictures').waitFor({ state: 'hidden' });

  await page.getByRole('checkbox', { name: 'Select message from Lockbox' }).first().click();
  await doubleTapOn('Trash');
  await row(page, 'Your verification code').waitFor({ state: 'hidden' });

  await row(page, 'Offers for you').click();
  await doubleTapOn('Trash');
  await page.getByText('Message moved to Trash').waitFor();
  // A trial click checks that the button can be reached without pressing it: the list is back and
  // nothing covers it.
  await page.getByRole('button', { name: 'Compose' }).click({ trial: true });
  // A stray second tap would add an entry for another message. The PATCH comes from opening
  // message 85, which marks it read.
  expect(await getChanges()).toEqual([
    ['PUT', MOVES, { destination: 'alice-trash', threads: ['t_alice_86'] }],
    ['PUT', MOVES, { destination: 'alice-trash', threads: ['t_alice_94'] }],
    ['PATCH', MOVES, { messages: [{ thread: 't_alice_85', mailbox: 'alice-inbox', uid: 85 }], seen: true }],
  ]);
});

test('a selected row that another device deletes is no longer selected', async () => {
  const page = await signIn('alice');
  await page.getByRole('checkbox', { name: 'Select message from Lockbox' }).first().click();
  await page.getByRole('checkbox', { name: 'Select message from Tide' }).first().click();
  await page.getByText('Selected  2').waitFor();
  const elsewhere = await service.signedIn('alice');
  await elsewhere.send('DELETE', '/v1/mailboxes/alice-inbox/messages/94');
  await page.getByText('Selected  1').waitFor();
  await page.getByRole('button', { name: 'Move to' }).click();
  const question = page.getByRole('dialog', { name: 'Move to' });
  await question.waitFor();
  // This was the last selected message, so the open question has nothing left to move. It closes,
  // and the list returns to its usual state with "Compose".
  await elsewhere.send('DELETE', '/v1/mailboxes/alice-inbox/messages/86');
  await question.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});

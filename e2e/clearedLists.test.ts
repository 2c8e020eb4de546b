/*
 * Checks that a list goes on with its next page when all rows of the first one disappear, instead
 * of ending up empty. `fill` makes two pages that are told apart by subject, `openList` shows them
 * with or without a filter, and one of several functions of the same shape clears the first page.
 * The table runs each of these through the same steps. The tests after it cover a next page that
 * fails to load, an undone change and a page that leads back to itself.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';
import { findMiddle, findPlace, putFinger, swipe } from './touch';

const NORA = { name: 'Nora Quist', address: 'nora@quist.example' };

/** Fills a folder with a first page of thirty messages, and a second one of five. Every filter admits them. */
async function fill(folder: string): Promise<void> {
  const plan = { filename: 'plan.txt', contentType: 'text/plain' };
  const message = { to: 'alice', from: NORA, folder, flagged: true, attachments: [plan] };
  await control('POST', '/messages', { ...message, subject: 'First page', count: 30 });
  // An hour older than the first thirty, so these five sort below them and come with the second
  // page.
  const date = new Date(Date.now() - 3_600_000).toISOString();
  await control('POST', '/messages', { ...message, subject: 'Second page', date, count: 5 });
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function openList(page: Page, folder: string, filter?: string): Promise<void> {
  await page.getByRole('tab', { name: new RegExp(`^${folder}`) }).click();
  const first = page.getByText('First page', { exact: true }).first();
  // A trial click does all the waiting of a real one without clicking: the row must be visible, at
  // rest and not covered by anything.
  await first.click({ trial: true });
  if (!filter) return;
  await press(page, 'Filter');
  const sheet = page.getByRole('dialog', { name: 'Filter' });
  await sheet.getByText(filter).click();
  await press(page, 'Apply filters');
  await sheet.waitFor({ state: 'detached' });
  await first.click({ trial: true });
}

async function selectAll(page: Page, count = 30): Promise<void> {
  await page.getByRole('checkbox', { name: 'Select message from Nora Quist' }).first().click();
  await press(page, 'Select all');
  // 'Select all' takes the rows loaded so far: 30 with the first page alone, 35 when the second
  // one is there too.
  await page.getByText(`Selected  ${count}`).waitFor();
}

/**
 * Gives back a function that still wants the page, so the table can name a way of clearing before
 * any page exists.
 */
const withAll = (button: string) => async (page: Page) => {
  await selectAll(page);
  await press(page, button);
};

async function moveAll(page: Page): Promise<void> {
  await withAll('Move to')(page);
  await page.getByRole('dialog', { name: 'Move to' }).getByRole('button', { name: 'Travel' }).click();
}

/** Of the first page two rows are left, and the user swipes them away. */
async function swipeAll(page: Page): Promise<void> {
  await clearElsewhere(page, 2);
  const rows = page.getByText('First page', { exact: true });
  for (const left of [2, 1]) {
    // Waits for the swiped row to leave before the next swipe is aimed. Otherwise `rows.first()`
    // could still be the old one, and its place would be wrong a moment later.
    await expect.poll(() => rows.count()).toBe(left);
    const { y } = await findPlace(rows.first());
    await swipe(page, { x: 380, y }, { x: 40 });
  }
}

/**
 * Deletes threads as another device of the same account, leaving the first `left` of them. The
 * page is taken only to fit the table, and the mailbox is fixed, so this serves the folder 'Later'
 * alone.
 */
async function clearElsewhere(_page: Page, left = 0): Promise<void> {
  const elsewhere = await service.signedIn('alice');
  const { body } = await elsewhere.get('/v1/mailboxes/alice-later/messages');
  // The answer holds the first page only. Of its thirty threads, `left = 2` deletes 28 and `left =
  // 0` all; the five older messages stay in either case.
  const threads = body.results.slice(left).map(({ thread }: { thread: string }) => thread);
  await elsewhere.send('DELETE', '/v1/threads', { body: { mailbox: 'alice-later', threads } });
}

/** The service receives the change and never answers. */
const holdMoves = () => control('POST', '/rules', { method: 'PUT', path: '/messages$', hold: true });

test.each<[string, string, string | undefined, (page: Page) => Promise<void>]>([
  ['all rows go to the trash', 'Later', undefined, withAll('Trash')],
  ['all rows move', 'Later', undefined, moveAll],
  ['all rows are deleted for ever', 'Trash', undefined, withAll('Delete forever')],
  ['all rows go to the trash', 'Later', 'With attachments', withAll('Trash')],
  ['all rows move', 'Later', 'alice@vorlix.example', moveAll],
  ['all rows become read', 'Later', 'Unread', withAll('Mark read')],
  ['all rows lose their star', 'Later', 'Starred', withAll('Remove star')],
  ['the last rows are swiped away', 'Later', undefined, swipeAll],
  ['another device clears the list', 'Later', 'Unread', clearElsewhere],
])('after %s in %s (%s) the next ones follow', async (_way, folder, filter, clear) => {
  // The tab 'Later' belongs to the mailbox 'alice-later', and 'Trash' to 'alice-trash'.
  await fill(`alice-${folder.toLowerCase()}`);
  // In place before anything is cleared: where the change is such a PUT, the next rows have to
  // follow without its answer.
  await holdMoves();
  const page = await signIn('alice');
  await openList(page, folder, filter);
  await clear(page);
  await page.getByText('Second page', { exact: true }).first().click({ trial: true });
  await expect.poll(() => page.getByText('First page', { exact: true }).count()).toBe(0);
});

test('while the next rows can’t be had the list says so, and can be pulled down', async () => {
  await fill('alice-later');
  const page = await signIn('alice');
  await openList(page, 'Later', 'Unread');
  const outage = { method: 'GET', path: '/alice-later/messages', status: 503 };
  // The request for the next rows is held at first, so the progress bar stays long enough to be
  // seen. The id lets this one rule be deleted later.
  const { id } = await control<{ id: string }>('POST', '/rules', { ...outage, hold: true });
  await withAll('Trash')(page);
  // Folders that haven't been read yet lie beside this one, which is the last.
  await page.getByRole('progressbar', { name: 'Loading messages' }).last().click({ trial: true });

  // The lasting outage has to be set before the held rule goes. In the other order, a repeated
  // request could get through in between, and the failure would never show.
  await control('POST', '/rules', outage);
  await control('DELETE', `/rules/${id}`);
  const failure = page.getByText('Your messages could not be loaded');
  const finger = await putFinger(page, await findMiddle(failure));
  await finger.moveTo({ y: 600 });
  // The service recovers while the finger is still down, so the refresh that begins when it lifts
  // finds the messages.
  await control('DELETE', '/rules');
  await finger.lift();
  await page.getByText('Second page', { exact: true }).first().waitFor();
  await page.getByRole('progressbar', { name: 'Refreshing' }).waitFor({ state: 'detached' });
});

test('Undo brings all rows back above those that have followed them', async () => {
  await fill('alice-later');
  const page = await signIn('alice');
  await openList(page, 'Later');
  await withAll('Trash')(page);
  const next = page.getByText('Second page', { exact: true });
  await next.first().waitFor();
  await press(page, 'Undo');
  await page.getByText('First page', { exact: true }).first().waitFor();
  // The rows from the second page leave the document when thirty rows are above them again. They
  // are still loaded, as the selection of 30 + 5 = 35 shows.
  await next.first().waitFor({ state: 'detached' });
  await selectAll(page, 35);
});

test('a page that names itself as the next one is not requested for ever', async () => {
  await fill('alice-later');
  const page = await signIn('alice');
  await openList(page, 'Later');
  const elsewhere = await service.signedIn('alice');
  const { body } = await elsewhere.get('/v1/mailboxes/alice-later/messages');
  // Each request with a cursor now gets the first page again, whose cursor leads to the same page
  // once more. An application that simply followed it would never stop.
  await control('POST', '/rules', { path: 'cursor=', body });
  await page.mouse.move(200, 500);
  // Scrolls to the end of the list, where the next page is asked for. The mouse has to be over the
  // list, since the wheel acts on what lies under it.
  await page.mouse.wheel(0, 5000);
  await page.getByText('More messages could not be loaded').click({ trial: true });
  expect((await getRequests()).filter(({ query }) => query.cursor).length).toBeLessThan(5);

  // With the rule gone, the same cursor leads to the real second page, so the list must have kept
  // it for another try.
  await control('DELETE', '/rules');
  await press(page, 'Try again');
  await page.getByText('Second page', { exact: true }).first().waitFor();
});

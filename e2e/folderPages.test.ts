/*
 * Swipes, scrolls and switches between the folders of a mailbox and checks what is on screen,
 * often against what the service was asked for. Tests cause events through control: mail that
 * arrives, and rules that hold, refuse or drop answers until they are deleted or used up. They
 * wait for a request in the log or a row on screen before the next step, because a rule or letter
 * that comes too early could meet the start instead of the step under test. The expected counts
 * build on an inbox that begins with 14 unread.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, signIn } from './app';
import { putFinger, swipe } from './touch';

const DANA = { name: 'Dana Fox', address: 'dana@fox.example' };

const deliver = (subject: string, more: object = {}) =>
  control<{ uid: number }>('POST', '/messages', { to: 'alice', from: DANA, subject, ...more });

/** The button with the name of the folder on screen, which opens the list of folders. */
const title = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}(, \\d+ unread)?$`) });

/** The queries of all requests for pages of the folder, oldest first. */
async function getListQueries(folder: string) {
  // The path is compared in full, so requests for single messages don't count. The number of
  // queries thus tells how often a folder's list was read, next pages included.
  const requests = await getRequests();
  return requests.filter(({ path }) => path === `/v1/mailboxes/${folder}/messages`).map(({ query }) => query);
}

test('a start shows the mail that the device remembers before the service answers anything', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await page.getByRole('tab', { name: 'Sent' }).click();
  await page.getByText('Photos for you').waitFor();

  // Without a method the rule isn't limited to reading. Whatever mail shows after the reload
  // therefore comes from the device.
  await control('POST', '/rules', { path: '^/(v1|identity)', hold: true });
  await deliver('While you were away');
  await page.reload();
  await page.getByText('Invoice 117').waitFor();
  await page.getByRole('tab', { name: 'Sent' }).click();
  await page.getByText('Photos for you').waitFor();
  expect(await page.getByText('While you were away').count()).toBe(0);

  await page.getByRole('tab', { name: 'Inbox' }).click();
  await control('DELETE', '/rules');
  await page.getByText('While you were away').waitFor();
});

test('folders lie side by side: the title follows the finger, and the list is there when it lifts', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  const finger = await putFinger(page, { x: 300, y: 500 });
  // From 300 to 60 is 240 pixels, enough for the title to change. Back at 280 only 20 remain, and
  // the title returns before the finger lifts.
  await finger.moveTo({ x: 60 });
  await title(page, 'Sent').waitFor();
  await finger.moveTo({ x: 280 });
  await title(page, 'Inbox').waitFor();
  await finger.rest();
  await finger.lift();

  await swipe(page, { x: 300, y: 500 }, { x: 40 });
  await page.getByText('Photos for you').waitFor();
  await title(page, 'Sent').waitFor();
  await expect.poll(() => page.getByRole('tab', { selected: true }).textContent()).toContain('Sent');
  // The next folder is read ahead, which shows that the list knows its new place.
  await expect.poll(async () => (await getListQueries('alice-drafts')).length).toBeGreaterThan(0);
});

test('new mail of another folder already shows during the swipe to it', async () => {
  const page = await signIn('alice');
  await expect.poll(async () => (await getListQueries('alice-drafts')).length).toBe(1);
  await deliver('Sent from elsewhere', { folder: 'alice-sent' });
  await deliver('Later news');
  // The inbox letter was delivered last, so once it shows, the news about the sent folder should
  // have arrived as well.
  await page.getByText('Later news').waitFor();
  const finger = await putFinger(page, { x: 300, y: 500 });
  await finger.moveTo({ x: 60 });
  // Measured with the finger still down, since lifting it would complete the change of folder. A
  // missing row gives undefined, which fails the comparison.
  const place = await page.getByText('Sent from elsewhere').boundingBox();
  expect(place?.x).toBeLessThan(392);
  await finger.lift();
});

test('a folder that was just shown appears again without a request', async () => {
  const page = await signIn('alice');
  await page.getByRole('tab', { name: 'Receipts' }).click();
  await title(page, 'Receipts').waitFor();
  await expect.poll(async () => (await getListQueries('alice-receipts')).length).toBe(1);
  await page.getByRole('tab', { name: 'Inbox' }).click();
  await page.getByText('Invoice 117').waitFor();
  const countQueries = async () =>
    [...(await getListQueries('alice-inbox')), ...(await getListQueries('alice-receipts'))].length;
  // Taken after both folders have been shown, so that their first readings are already in it. From
  // here on a new reading of either one would raise the number.
  const before = await countQueries();
  await page.getByRole('tab', { name: 'Receipts' }).click();
  await title(page, 'Receipts').waitFor();
  await page.getByRole('tab', { name: 'Inbox' }).click();
  await title(page, 'Inbox').waitFor();
  await page.getByText('Invoice 117').waitFor();
  expect(await countQueries()).toBe(before);
});

test('a folder is at the same place as before, also if mail has arrived meanwhile', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  // This message is below the first page that the service returns.
  const row = page.getByText('Welcome to Vorlix Ecosystem!', { exact: true });
  // Each swipe carries the finger up by 600 pixels, until the next page has loaded and the row is
  // on screen.
  while (!(await row.isVisible())) await swipe(page, { x: 200, y: 700 }, { y: 100 });
  const place = await row.boundingBox();
  await page.getByRole('tab', { name: 'Travel' }).click();
  await expect.poll(async () => (await getListQueries('alice-travel')).length).toBe(1);
  const { uid } = await deliver('Meanwhile');
  // The inbox begins with 14 unread, so this name exists only once the application has heard of
  // the new message.
  await page.getByRole('tab', { name: 'Inbox, 15 unread' }).click();
  // The new message is read ahead as soon as the list has been read again.
  const isRead = async () =>
    (await getRequests()).some(({ path }) => path.endsWith(`alice-inbox/messages/${uid}`));
  await expect.poll(isRead).toBe(true);
  expect(await row.boundingBox()).toEqual(place);
});

test('a folder that fails to load is requested again automatically', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  // Just the first request is refused. The test does nothing more after the click, so the second
  // one has to come from the application.
  await control('POST', '/rules', { path: 'alice-travel/messages', status: 503, times: 1 });
  await page.getByRole('tab', { name: 'Travel' }).click();
  await page.getByText('Three days in Riga').waitFor();
});

test('a next page that fails to load is requested again after a pause, or with the next scroll', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  const getAnswers = async () =>
    (await getRequests()).filter(({ query }) => query.cursor).map(({ status }) => status);
  const countFailures = async () => (await getAnswers()).filter((status) => status === 503).length;
  const scrollDown = () => swipe(page, { x: 200, y: 700 }, { y: 100 });

  // The refusal is held until the rule is deleted. That lets the scrolling stop before the failure
  // arrives, so the 200 that follows can't be due to a scroll.
  await control('POST', '/rules', { path: 'cursor=', status: 503, times: 1, hold: true });
  while ((await getAnswers()).length === 0) await scrollDown();
  // The list asks again by itself: the test doesn't scroll after the refusal.
  await control('DELETE', '/rules');
  await expect.poll(async () => (await getAnswers()).slice(0, 2)).toEqual([503, 200]);

  await control('POST', '/rules', { path: 'cursor=', status: 503 });
  // The log still holds the 503 from the first half, so 2 means one new refusal. This time next
  // pages are refused until the rule goes, and scrolling brings another attempt.
  while ((await countFailures()) < 2) await scrollDown();
  await control('DELETE', '/rules');
  while (!(await page.getByText('Digest 28').isVisible())) await scrollDown();
});

test('a list that was left at its end loads the next page when the user comes back', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await control('POST', '/rules', { path: 'cursor=', drop: true });
  const end = page.getByText('More messages could not be loaded');
  while (!(await end.isVisible())) await swipe(page, { x: 200, y: 700 }, { y: 100 });
  await page.getByRole('tab', { name: 'Travel' }).click();
  await title(page, 'Travel').waitFor();
  await expect.poll(async () => (await getListQueries('alice-travel')).length).toBe(1);
  // The rule goes while another folder is on screen. Back in the inbox the test doesn't scroll, so
  // the return alone has to load the next page. The row may lie below the screen, hence attached
  // instead of visible.
  await control('DELETE', '/rules');
  await page.getByRole('tab', { name: 'Inbox' }).click();
  await page.getByText('Team lunch', { exact: true }).waitFor({ state: 'attached' });
});

test('new mail appears at the top and doesn’t move the rows on screen', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await deliver('First news');
  await page.getByText('First news').waitFor();
  const getPlace = async () => (await page.getByText('Invoice 117').boundingBox())?.y;

  await swipe(page, { x: 200, y: 700 }, { y: 480 });
  await expect.poll(getPlace).toBeLessThan(600);
  const place = await getPlace();
  await deliver('More news');
  // 14 unread at the start and two deliveries make 16, which shows that the second one has been
  // counted.
  await title(page, 'Inbox').and(page.getByLabel('16 unread')).waitFor();
  // A precision of -1 allows less than 5 pixels of difference.
  await expect.poll(getPlace).toBeCloseTo(place!, -1);
  await page.getByText('More news').waitFor({ state: 'attached' });
});

test('the rows on screen stay in place when a hundred messages arrive, and after a filter', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  const row = page.getByText('Meeting points', { exact: true });
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 1900);
  // Hovering waits until the row no longer moves, so the wheel's scrolling is over when its place
  // is taken.
  await row.hover();
  const getPlace = async () => (await row.boundingBox())?.y;
  const place = (await getPlace())!;
  await deliver('Burst', { count: 100 });
  await deliver('Newest');
  // 14, 100 and 1 make 115, so all deliveries are known before the place is compared, now to
  // within half a pixel.
  await title(page, 'Inbox').and(page.getByLabel('115 unread')).waitFor();
  expect(await getPlace()).toBeCloseTo(place, 0);

  // The same clicks set and clear the filter. Only the button's name differs: Filter at first, and
  // Filtered while one is set.
  const toggleUnread = async (button: string) => {
    await page.getByRole('button', { name: button }).click();
    await page.getByRole('checkbox', { name: 'Unread' }).click();
    await page.getByRole('button', { name: 'Apply filters' }).click();
  };
  await toggleUnread('Filter');
  await expect.poll(async () => (await page.getByText('Newest').boundingBox())?.y).toBeGreaterThan(0);
  await toggleUnread('Filtered');
  await expect.poll(getPlace).toBeCloseTo(place, 0);
});

test('a start asks once for the folders and once for the list', async () => {
  await signIn('alice');
  const countReadings = async () => {
    const requests = await getRequests();
    // The counts mean little before the socket has been asked for, since connecting could cause
    // another reading. The poll tries again when this fails.
    expect(requests.some(({ path }) => path === '/socket.io/')).toBe(true);
    return ['/v1/mailboxes', '/v1/mailboxes/alice-inbox/messages'].map(
      (wanted) => requests.filter(({ path }) => path === wanted).length,
    );
  };
  await expect.poll(countReadings).toEqual([1, 1]);
  // The start ends with reading messages ahead.
  await expect.poll(async () => (await getRequests()).some(({ path }) => path.endsWith('/88'))).toBe(true);
  // Counted again at the end, as a second reading could come after the poll was satisfied.
  expect(await countReadings()).toEqual([1, 1]);
});

test('mail that arrives before the first connection also shows', async () => {
  // Holding the token keeps the live connection from opening, so nothing announces the letter. The
  // application has to catch up once it gets the token.
  await control('POST', '/rules', { path: '/v1/auth/ws/token', times: 1, hold: true });
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await deliver('Unheard news');
  await control('DELETE', '/rules');
  await page.getByText('Unheard news').waitFor();
});

test('a list that is pulled down reads folders and mail anew', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await page.getByRole('tab', { name: 'Travel' }).click();
  await expect.poll(async () => (await getListQueries('alice-travel')).length).toBe(1);
  await title(page, 'Travel').waitFor();
  // Marks the end of the log, so that the readings from the start aren't mistaken for new ones.
  const before = (await getRequests()).length;
  await swipe(page, { x: 200, y: 300 }, { y: 700 });
  await expect
    .poll(async () => (await getRequests()).slice(before).map(({ path }) => path))
    .toEqual(expect.arrayContaining(['/v1/mailboxes', '/v1/mailboxes/alice-travel/messages']));
});

test('the place in the list stays when the user scrolls while it loads again', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  // Rules see the query as well, so the end mark limits this one to the first page. Next pages
  // carry a cursor and still load, which the scrolling below needs.
  await control('POST', '/rules', { path: 'alice-inbox/messages$', times: 1, hold: true });
  await swipe(page, { x: 200, y: 300 }, { y: 700 });
  await page.getByRole('progressbar', { name: 'Refreshing' }).waitFor();
  const row = page.getByText('Welcome to Vorlix Ecosystem!', { exact: true });
  while (!(await row.isVisible())) await swipe(page, { x: 200, y: 700 }, { y: 100 });
  const place = await row.boundingBox();
  await control('DELETE', '/rules');
  await page.getByRole('progressbar', { name: 'Refreshing' }).waitFor({ state: 'detached' });
  expect(await row.boundingBox()).toEqual(place);
});

test('filters and an address narrow the list, which is never empty meanwhile and shows no other mail', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByText('Starred', { exact: true }).click();
  // Holding this answer stretches the time in between: mail that the filter doesn't cover must
  // leave the screen before the filtered list arrives.
  await control('POST', '/rules', { path: 'flagged=true', hold: true });
  await page.getByRole('button', { name: 'Apply filters' }).click();
  await page.getByText('Key handover').waitFor({ state: 'detached' });
  await control('DELETE', '/rules');
  await page.getByText('Meeting points', { exact: true }).waitFor();
  expect(await getListQueries('alice-inbox')).toContainEqual({ flagged: 'true' });

  await page.getByRole('button', { name: 'Filtered' }).click();
  await page.getByText('news@vorlix.example').click();
  await page.getByRole('button', { name: 'Apply filters' }).click();
  // The address narrows all folders, and the text of the inbox comes first in the page.
  await page.getByText("You don't have such emails").first().waitFor();
  await page.getByRole('button', { name: 'Reset filters' }).first().click();
  await page.getByText('Key handover').waitFor();
});

/*
 * Tests how several accounts share one device: how they are added, switched, logged out and lost
 * when their sessions end. The tests work the application through a browser page and steer the
 * service behind it with `control`, which sets rules for answers, ends sessions and delivers mail.
 * Results are read from the screen, from the service's state or from the device's storage. Where a
 * rule holds or drops requests, it is set before the step that causes them and deleted before the
 * result that depends on them.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Login } from '../service/testing/client';
import { addAccount, loseAccount, openProfile, profile } from './accounts';
import { control, enterCredentials, getRequests, openApp, signIn } from './app';
import { order, press, startLetter } from './letters';
import { findPlace, swipe } from './touch';

/** The number of the user's sessions that have ended. */
async function countLogouts(login: Login): Promise<number> {
  // The service knows a user by the login with `u_` in front, so `bob` is looked up as `u_bob`.
  const { sessions } = await control<{ sessions: { state: string }[] }>('GET', `/state?user=u_${login}`);
  return sessions.filter(({ state }) => state === 'ended').length;
}

/**
 * The push service delivers mail for a user, and then a notification for everybody. Resolves to the titles that the
 * phone shows.
 */
const announceMail = (page: Page, login: Login) =>
  page.evaluate(async (userId) => {
    // This function runs in the page and can't see the test's variables, which is why the user's
    // id is passed in as an argument.
    const phone = window.vorlixDevice!;
    // The order matters: the mail comes first, and the general notification after it marks the
    // end. When that title shows, a missing "Dana Fox" means that the mail was held back, not that
    // the test looked too early.
    phone.deliverPush({ data: { type: 'email', userId, sender: 'Dana Fox', body: 'Dinner?' } });
    phone.deliverPush({ notification: { title: 'Vorlix Mail' } });
    const listTitles = () => phone.notifications.map(({ title }) => title);
    // Looks again in each animation frame. Nothing here ends the wait if the title doesn't come,
    // so that is left to the time limit of the test.
    while (!listTitles().includes('Vorlix Mail')) await new Promise(requestAnimationFrame);
    return listTitles();
  }, `u_${login}`);

test('a second account is added, left, and logged out from the first one', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');

  await openProfile(page, 'alice@vorlix.example');
  await profile(page).getByRole('button', { name: 'Bob Stone' }).click();
  await profile(page).waitFor({ state: 'detached' });
  await openProfile(page, 'bob@vorlix.example');

  // A locator is looked up anew at each use, so it goes on finding Alice's row while the row
  // moves, and notices when it is gone.
  const other = profile(page).getByRole('button', { name: 'Alice Hart' });
  // Swipes the row to the left and returns the x that it had before. The finger starts 300 to the
  // right of the row's left edge and 20 below its top. With the row at x = 16 and a distance of 60
  // it goes from 316 to 256.
  const drag = async (distance: number) => {
    const { x, y } = await findPlace(other);
    const start = { x: x + 300, y: y + 20 };
    await swipe(page, start, { x: start.x - distance });
    return x;
  };
  // The place of the row before the first swipe, to which it has to return after "Cancel".
  const closedX = await drag(60);
  await profile(page).getByText('Log Out', { exact: true }).click();
  await page.getByText('Are you sure you want to log out of alice@vorlix.example?').waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(async () => (await other.boundingBox())?.x).toBe(closedX);
  await drag(250);
  // The logout needs this request. While it is held, "Logging out…" stays on the screen. Without
  // the rule the text could be gone before the test has seen it.
  await control('POST', '/rules', { path: '/v1/auth/refresh', hold: true });
  await page.getByRole('button', { name: 'Log Out', exact: true }).click();
  await page.getByText('Logging out…').waitFor();
  await control('DELETE', '/rules');
  await other.waitFor({ state: 'detached' });
  await expect.poll(() => countLogouts('alice')).toBe(1);
  // Alice is logged out from Bob's screen, so this guards against ending the session of the
  // account that is shown.
  expect(await countLogouts('bob')).toBe(0);
});

test('all data of the last account is deleted when it logs out', async () => {
  const page = await signIn('alice');
  // A summary from an earlier day, which no code has loaded since the start.
  const summary = 'summary-cache-storage/summary-v2:u_alice:alice-inbox:90';
  await page.evaluate((key) => localStorage.setItem(key, '"Bob hands over the keys"'), summary);
  await openProfile(page, 'alice@vorlix.example');
  await profile(page).getByRole('button', { name: 'Log out' }).click();
  await page.getByRole('button', { name: 'Log Out', exact: true }).click();
  await page.getByLabel('Email address').waitFor();
  // Not polled, unlike in the other tests: when the sign-in form shows, the service must already
  // have ended the session.
  expect(await countLogouts('alice')).toBe(1);
  const left = await page.evaluate(() => Object.keys(localStorage).sort());
  // The whole list is compared, so a new key that outlives the logout fails this test, whoever
  // stores it. The two that may stay are named after the device and the client, not after a user.
  expect(left).toEqual(['default/vorlix-device-id', 'identity/client_id']);
});

test('Undo disappears when another account takes the screen', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  await page.getByText('Key handover').click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Move message to trash' }).click();
  await page.getByRole('button', { name: 'Undo' }).waitFor();
  await openProfile(page, 'alice@vorlix.example');
  await profile(page).getByRole('button', { name: 'Bob Stone' }).click();
  // The limit makes the test fail if Undo stays longer than five seconds after the switch.
  await page.getByRole('button', { name: 'Undo' }).waitFor({ state: 'hidden', timeout: 5000 });
});

test('new mail still arrives after the account on screen has signed in again', async () => {
  const page = await signIn('alice');
  await openProfile(page, 'alice@vorlix.example');
  await addAccount(page, 'alice');
  const countSockets = async () => (await control<{ sockets: number }>('GET', '/state?user=u_alice')).sockets;
  // One socket is the right number after the second sign-in. Two would mean that the connection of
  // the earlier session lives on, and none that new mail isn't announced.
  await expect.poll(countSockets).toBe(1);
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Lunch?' });
  await page.getByText('Lunch?').waitFor();
});

test('a cached answer isn’t used for another account', async () => {
  const headers = { 'cache-control': 'private, max-age=300' };
  // Lets the browser keep these answers for 300 seconds, far longer than the switch takes. If the
  // accounts weren't kept apart, Alice's request for an address that Bob has used could be
  // answered with Bob's data.
  await control('POST', '/rules', { method: 'GET', path: '/v1/', after: true, headers });
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  // This message is in Alice's mailbox, so its subject shows that her own list has loaded.
  await page.getByText('Key handover', { exact: true }).first().waitFor();
  await openProfile(page, 'alice@vorlix.example');
});

test('when another device signs out the account on screen, a notice names it, and another account takes its place', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  await page.getByText('Key handover', { exact: true }).first().waitFor();
  await loseAccount(page, 'alice');
  await page.getByText('alice@vorlix.example was signed out').waitFor();
  await openProfile(page, 'bob@vorlix.example');
});

test('when several accounts are signed out at once, one notice names them all', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  await page.getByText('Key handover', { exact: true }).first().waitFor();
  // Bob is behind the account on screen, so his session ends without a visible sign. Because the
  // refresh is refused too, the application can't renew it. The loss of Alice's session then has
  // to bring up both names in one notice.
  await control('POST', '/sessions/expire', { userId: 'u_bob', refresh: 'refused' });
  await loseAccount(page, 'alice');
  await page.getByText('alice@vorlix.example and bob@vorlix.example were signed out').waitFor();
});

test('a notice names an account that is signed out behind the one on screen, and its letter returns with it', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  // Saving fails until `recover` is called, so the letter exists on the device alone when Alice's
  // session ends.
  const recover = await order({ path: 'drafts/submit', status: 503 });
  await startLetter(page, 'Evening work', 'Three hours of it');
  await press(page, 'Close');
  await openProfile(page, 'alice@vorlix.example');
  await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'refused' });
  await profile(page).getByRole('button', { name: 'Bob Stone' }).click();
  const end = 'The message that isn’t saved yet returns with the next sign-in';
  await page.getByText(`alice@vorlix.example was signed out. ${end}`).waitFor();
  // The push for Alice must show nothing once she is signed out. The general notification belongs
  // to no account and still appears.
  expect(await announceMail(page, 'alice')).toEqual(['Vorlix Mail']);
  await recover();
  await openProfile(page, 'bob@vorlix.example');
  // The letter has to survive the time without its account, and return to Alice's drafts rather
  // than to Bob's.
  await addAccount(page, 'alice');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await page.getByText('Evening work').first().waitFor();
});

test('a right password counts although the other account’s session ends at that moment', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await profile(page).getByRole('button', { name: 'Add new account' }).click();
  await page.getByText('Another account').click();
  // Keeps the answer to the sign-in back, which opens a gap between the right password and the new
  // account. Bob's session ends in that gap.
  await control('POST', '/rules', { path: '/v1/auth/sign-in', after: true, hold: true });
  await enterCredentials(page, 'alice');
  // The request has to be in the service's log before Bob's session ends. Otherwise the test could
  // check the harmless order, in which the loss comes first.
  await expect
    .poll(async () => (await getRequests()).some(({ path }) => path === '/v1/auth/sign-in'))
    .toBe(true);
  await loseAccount(page, 'bob');
  await page.getByText('bob@vorlix.example was signed out').waitFor();
  await control('DELETE', '/rules');
  // The device had no account for a moment, and lost its lock with it.
  await page.getByRole('button', { name: 'Remind me later' }).click();
  await openProfile(page, 'alice@vorlix.example');
});

test('a logout without a network reaches the service when the network is back', async () => {
  const page = await signIn('alice');
  await page.evaluate(() => window.vorlixDevice?.setPush({ token: 'phone', permission: 'granted' }));
  await openProfile(page, 'alice@vorlix.example');
  // The path is a pattern that covers both requests of a logout. Dropping them leaves the
  // application without an answer, as a missing network would.
  await control('POST', '/rules', { path: '/v1/auth/(logout|refresh)', drop: true });
  await profile(page).getByRole('button', { name: 'Log out' }).click();
  await page.getByRole('button', { name: 'Log Out', exact: true }).click();
  await page.getByLabel('Email address').waitFor();
  // The device is already signed out, although the service still counts the session as alive.
  expect(await countLogouts('alice')).toBe(0);

  // Until the service hears of the logout it goes on sending notifications.
  expect(await announceMail(page, 'alice')).toEqual(['Vorlix Mail']);

  await control('DELETE', '/rules');
  // The device has not been told that it was offline, so `false` has to come first. Only then is
  // `true` a change that can start the logout again.
  for (const isOnline of [false, true]) {
    await page.evaluate((online) => window.vorlixDevice?.setOnline(online), isOnline);
  }
  await expect.poll(() => countLogouts('alice')).toBe(1);
});

test('signing in works on a device without storage and with a database that doesn’t answer', async () => {
  const page = await openApp();
  // The script runs before those of the page, but not until the next load, hence the reload below.
  await page.addInitScript(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('The disk is full', 'QuotaExceededError');
    };
    // Nothing ever calls the handlers of this empty request, neither for success nor for an error.
    // Code that waits for the database without a limit would hang here.
    IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  });
  await page.reload();
  await enterCredentials(page, 'bob');
  await page.getByRole('button', { name: 'Remind me later' }).click();
  await page.getByRole('button', { name: 'Profile', exact: true }).waitFor();
});

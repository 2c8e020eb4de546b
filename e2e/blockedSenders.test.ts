/*
 * Checks the settings page of blocked senders: unblocking, double taps, a very long list and a
 * list that fails to load. Rules at the service stand in for its answers. Those that concern the
 * loading of the list are set before `signIn`, so that no earlier request can slip past them,
 * while the failing DELETE is set once the page is open. The account starts with one blocked
 * sender, on which the expected counts rest.
 */
import { expect, test } from 'vitest';
import { control, service, signIn } from './app';
import { openSettings } from './settings';
import { findMiddle, readTarget } from './touch';

test('a sender is unblocked, and a failure is shown', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  // `times: 1` spends the rule on the first click. The second click reaches the service itself,
  // for which the row must still be there after the failure.
  await control('POST', '/rules', { method: 'DELETE', path: '/v1/blacklists', times: 1, status: 500 });
  await page.getByRole('button', { name: 'Unblock sender' }).click();
  await page.getByText('Failed to unblock sender').waitFor();
  await page.getByRole('button', { name: 'Unblock sender' }).click();
  await page.getByText('Sender unblocked successfully').waitFor();
  await page.getByText('No blocked senders').waitFor();

  // The second tap of a double tap leaves no further page.
  await page.getByRole('button', { name: 'Back' }).dblclick();
  await page.getByRole('button', { name: 'PIN & Biometrics' }).click();
  await page.getByRole('heading', { name: 'PIN & Biometrics' }).waitFor();
});

test('a double tap unblocks one sender, not the next one as well', async () => {
  const page = await signIn('alice');
  const elsewhere = await service.signedIn('alice');
  for (const address of ['one@spam.example', 'two@spam.example']) {
    // Blocked through another client before the page opens, so the list loads three senders: these
    // two and the one that the account starts with.
    await elsewhere.send('PUT', '/v1/blacklists/senders', { body: { address, name: null } });
  }
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  const buttons = page.getByRole('button', { name: 'Unblock sender' });
  await expect.poll(() => buttons.count()).toBe(3);
  const finger = await findMiddle(buttons.first());
  await page.touchscreen.tap(finger.x, finger.y);
  await expect.poll(() => buttons.count()).toBe(2);
  // Once the first row is gone, the next one may move up under the finger. Its button must not be
  // hit there yet, or a second tap would unblock that sender too.
  expect(await readTarget(page, finger)).toBe('');
});

test('only the visible ones of thousands of blocked senders are drawn', async () => {
  const results = Array.from({ length: 3000 }, (_, place) => ({
    id: `${place}`,
    address: `${place}@spam.example`,
  }));
  const body = { success: true, results };
  // The service answers with this body instead of its own list. The `$` ties the rule to the end
  // of the path.
  await control('POST', '/rules', { method: 'GET', path: '/v1/blacklists/senders$', status: 200, body });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  await page.getByText('0@spam.example').first().waitFor();
  // Counted only after a row has shown, since an empty page would pass with a count of 0. Of 3000
  // senders, fewer than 60 may have a button in the document.
  expect(await page.getByRole('button', { name: 'Unblock sender' }).count()).toBeLessThan(60);
});

test('the page doesn’t say "none" when blocked senders fail to load', async () => {
  // The high number of times makes the application's own repeated requests fail as well.
  await control('POST', '/rules', { path: '/v1/blacklists/senders$', status: 503, times: 1000 });
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'Privacy & Security', 'Blocked users');
  const retry = page.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  // 'Try again' is awaited first, so this looks at the page after the failure and not at one that
  // is still loading.
  expect(await page.getByText('No blocked senders').count()).toBe(0);
  await control('DELETE', '/rules');
  await retry.click();
  await page.getByRole('button', { name: 'Unblock sender' }).waitFor();
});

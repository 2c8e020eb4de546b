/*
 * Checks what the owner Olivia and the administrator Adam see on the screens of their
 * organization: dashboard, billing, users and security. A test opens them with `openBusiness`,
 * changes records or answers at the service, and then looks at what the page makes of it. Where a
 * change comes while the page is open, it has to appear without a reload.
 */
import { expect, test } from 'vitest';
import { openBusiness } from './accounts';
import { control, getRequests } from './app';

/**
 * Subscription and workspace are both addressed by the id "ws_1"; `kind` tells them apart.
 */
const set = (kind: string, id: string, change: object) =>
  control('POST', '/records', { kind, id, set: change });

test('the owner hears at once that a payment failed, and finds out what it means', async () => {
  const page = await openBusiness('olivia');
  await page.getByText('Dashboard', { exact: true }).click();
  await page.getByText('Valid until').waitFor();
  // `isVisible` answers at once without waiting, so the wait above is needed: before the data is
  // there, the issue would be absent in any case.
  expect(await page.getByText('Payment issue').isVisible()).toBe(false);

  await set('subscription', 'ws_1', { message: 'payment_declined' });
  await page.getByRole('button', { name: 'View billing' }).first().click();
  await page.getByText('The last payment for your organization didn’t go through.').last().waitFor();
  await page.getByText('Plan limit').waitFor();
});

test('no payment is announced before it is known whether the organisation goes on', async () => {
  // 20 times 86,400,000 milliseconds are 20 days, so the end is still ahead and access goes on
  // until then.
  const end = new Date(Date.now() + 20 * 86_400_000).toISOString();
  await set('workspace', 'ws_1', { deletionScheduledAt: end });
  // Has to be set before the page opens, so that its first request for the workspaces is held. The
  // id lets the test remove just this rule later.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/v1/workspaces$', hold: true });
  const page = await openBusiness('olivia', 'Billing');
  // The plan is on screen by now while the workspace is still unknown, which is the moment when a
  // next payment could be announced too early.
  await page.getByText('Business', { exact: true }).last().waitFor();
  expect(await page.getByText('Next payment').isVisible()).toBe(false);
  await control('DELETE', `/rules/${id}`);
  await page.getByText('Access until').waitFor();
});

test('an alert that was closed stays away, and a domain leads to its users', async () => {
  const page = await openBusiness('olivia');
  await page.getByText('Dashboard', { exact: true }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByText('Storage limit', { exact: true }).waitFor({ state: 'detached' });
  // Leaves the dashboard and enters it again, because a closed alert could return when the screen
  // is built anew.
  await page.goBack();
  await page.getByText('Dashboard', { exact: true }).click();
  await page.getByRole('button', { name: 'View domain' }).click();
  await page.getByText('acme-lab.example').waitFor();
  expect(await page.getByText('Storage limit', { exact: true }).isVisible()).toBe(false);
});

test('a dashboard that cannot be read says so, and is read when asked again', async () => {
  const page = await openBusiness('adam');
  // Set only after the organization is open, so that the failure meets the dashboard alone.
  await control('POST', '/rules', { path: '/overview$', status: 400 });
  await page.getByText('Dashboard', { exact: true }).click();
  await page.getByText('Couldn’t load the data. Check your connection and try again.').waitFor();
  await control('DELETE', '/rules');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('acme.example').waitFor();
  // Only the owner sees payments, not an administrator.
  expect(await page.getByRole('button', { name: 'View billing' }).isVisible()).toBe(false);
  // For an administrator the payments must not even be requested, let alone shown.
  expect((await getRequests()).filter(({ path }) => path.startsWith('/v1/subscriptions'))).toEqual([]);
});

test('data that failed to load appears once the phone is online again', async () => {
  const page = await openBusiness('olivia');
  await control('POST', '/rules', { path: '/v1/(members|domains)', status: 400 });
  await page.getByText('Users', { exact: true }).click();
  await page.getByText('Couldn’t load the data. Check your connection and try again.').waitFor();
  await control('DELETE', '/rules');
  // Reports a change from offline to online. No button is pressed, so this report has to make the
  // page load the data again.
  await page.evaluate(() => {
    window.vorlixDevice?.setOnline(false);
    window.vorlixDevice?.setOnline(true);
  });
  await page.getByText('Adam Cole').waitFor();
  await page.getByRole('button', { name: 'Add user' }).waitFor();
});

test('a double tap on "Back" goes back by one step', async () => {
  const page = await openBusiness('olivia', 'Security');
  await page.getByText('Delete organization').click();
  await page.getByText('Permanently, with no way to restore').waitFor();
  const back = page.getByRole('button', { name: 'Back' });
  // If the second click counted, this would skip the "Danger zone" screen. The next double click
  // tests the same one level higher, where it may lead only to the screen with "Billing".
  await back.dblclick();
  await page.getByText('Danger zone').waitFor();
  await back.dblclick();
  await page.getByRole('button', { name: 'Billing' }).click();
  await page.getByText('Plan limit').waitFor();
});

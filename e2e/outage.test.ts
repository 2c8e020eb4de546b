/*
 * Makes the service refuse chosen requests and checks what the page shows during the failure and
 * after it. Rules for what is loaded at the start are set before signing in, the one for the star
 * only once the star is on screen. Where the rules are deleted again, the content has to arrive
 * without a reload.
 */
import { expect, test } from 'vitest';
import { openProfile, profile } from './accounts';
import { control, getRequests, signIn } from './app';

const LISTS = 'mailboxes/[^/]+/messages';

test('a folder that cannot be read says so, and shows its mail as soon as it can', async () => {
  await control('POST', '/rules', { path: LISTS, status: 503, times: 1000 });
  const page = await signIn('alice');
  const failure = page.getByText('Your messages could not be loaded').first();
  await failure.waitFor();
  expect(await page.getByText('Messages will appear here').isVisible()).toBe(false);

  const count = async () => (await getRequests()).filter(({ path }) => path.endsWith('/messages')).length;
  // Taken before the click, so that a higher number shows a new request. The notice is on screen
  // already and would show nothing.
  const before = await count();
  await page.getByRole('button', { name: 'Try again' }).first().click();
  await expect.poll(count).toBeGreaterThan(before);
  await failure.waitFor();

  await control('DELETE', '/rules');
  await page.evaluate(() => {
    // The browser's own network was never cut, so the change from offline to online is reported by
    // hand.
    window.vorlixDevice?.setOnline(false);
    window.vorlixDevice?.setOnline(true);
  });
  await page.getByText('Key handover').waitFor();
});

test('an account whose profile failed to load at the start gets it later', async () => {
  await control('POST', '/rules', { method: 'GET', path: '/v1/(users/profile|addresses$)', status: 503 });
  const page = await signIn('olivia');
  const isAsked = async (wanted: string) => (await getRequests()).some(({ path }) => path === wanted);
  // Both requests must have met the rule before it is deleted, or the profile might simply load at
  // the first attempt.
  for (const path of ['/v1/users/profile', '/v1/addresses'])
    await expect.poll(() => isAsked(path)).toBe(true);
  await openProfile(page, 'olivia@acme.example');
  expect(await profile(page).getByText('My organization').isVisible()).toBe(false);

  await control('DELETE', '/rules');
  await profile(page).getByText('My organization').waitFor();
});

test('a star that the service refuses goes back and says why', async () => {
  const page = await signIn('alice');
  const star = page.getByRole('button', { name: 'Mark message as starred' }).first();
  await star.waitFor();
  await control('POST', '/rules', { method: 'PATCH', path: 'messages', status: 503, times: 1 });
  await star.click();
  await page.getByText('Failed to update star status').waitFor();
});

/*
 * Opens settings pages while the requests they depend on are held, then lifts the rule and checks
 * that the real values appear. The tests sign in undisturbed first, so that the reload in
 * startWithout is the start that meets the held answers. Absence is checked with count, which
 * doesn't wait, so a wait for something visible on the same page has to come before it.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Login } from '../service/testing/client';
import { control, service, signIn } from './app';
import { expectToggle, getToggle } from './settings';

/** Pages that are opened after a start, before the service has told what they show. */

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();

/** Starts the application anew while the answers of these paths are late. It opens the settings. */
async function startWithout(page: Page, path: string): Promise<void> {
  // The first start must have got this far before the rule is set, or the rule could hold that
  // start too.
  await page.getByRole('checkbox').first().waitFor();
  await control('POST', '/rules', { method: 'GET', path, hold: true });
  await page.reload();
  await press(page, 'Profile');
  await press(page, 'Settings');
}

async function signInAfterTablet(login: Login, change: object): Promise<Page> {
  const tablet = await service.signedIn(login);
  await tablet.send('PATCH', '/v1/users/profile', { body: change });
  return signIn(login);
}

test('settings of the profile are neither shown nor changed before it has loaded', async () => {
  const page = await signInAfterTablet('alice', { timeFormat: '12h', timezoneAuto: false });
  await startWithout(page, '^/v1/(users/profile|addresses)$');

  await press(page, 'Account');
  await page.getByText('alice@vorlix.example').last().waitFor();
  const name = page.getByLabel('Visible name');
  // The name is known although the profile is held, but it can't be edited yet.
  expect([await name.inputValue(), await name.isEditable()]).toEqual(['Alice Hart', false]);
  await press(page, 'Change password');
  await press(page, 'Forgot password?');
  await page.getByRole('radio', { name: 'Recovery email' }).waitFor();
  await page.keyboard.press('Escape');
  // The dialog has to be gone before Back is pressed on the page behind it.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Back');

  await press(page, 'Privacy & Security');
  await page.getByLabel('Two-factor Authentication: loading').waitFor();
  expect(await page.getByRole('switch').count()).toBe(0);
  await press(page, 'Back');

  await press(page, 'Signatures');
  await press(page, 'Private news@vorlix.example');
  await page.getByRole('button', { name: 'Assign to alias, news@vorlix.example' }).waitFor();
  await press(page, 'Close signature');
  await press(page, 'Back');

  await press(page, 'System preferences');
  await page.getByLabel('24-hours time format: loading').waitFor();
  expect(await getToggle(page, 'Set timezone automatically').count()).toBe(0);
  await control('DELETE', '/rules');
  // 12h in the profile means that the 24-hour toggle is off. Both values were set by the tablet
  // before the sign-in.
  await expectToggle(page, '24-hours time format', false);
  await expectToggle(page, 'Set timezone automatically', false);
});

test('a list that has not been read is not called empty', async () => {
  const page = await signIn('alice');
  // Without an end mark the pattern also covers longer paths, such as the limit of the hidden
  // addresses.
  await startWithout(page, '^/v1/(auth/sessions|blacklists|addresses|signatures)');
  // A request that gets no answer fails after a while.
  const unread = page.getByLabel('Loading', { exact: true }).or(page.getByText('Couldn’t load the data'));
  // Each title leads to a text that would wrongly claim an empty list. Blocked users has to come
  // last: it lies one level deeper, and the loop stays there so that its list can be seen to fill
  // once the rule is gone.
  const pages = {
    'Active sessions': 'Unknown device',
    'Addresses & Aliases': 'Create your first alias',
    'Hide My Email': '0/0 used',
    Signatures: 'Add signature',
    'Blocked users': 'No blocked senders',
  };
  for (const [title, emptyText] of Object.entries(pages)) {
    if (title === 'Blocked users') await press(page, 'Privacy & Security');
    await press(page, title);
    // Turns "Addresses & Aliases" into "Aliases" and leaves the other titles as they are.
    await page.getByRole('heading', { name: title.replace(/.*& /, '') }).waitFor();
    await unread.last().waitFor();
    expect(await page.getByText(emptyText).count()).toBe(0);
    if (title !== 'Blocked users') await press(page, 'Back');
  }
  await control('DELETE', '/rules');
  await page.getByRole('button', { name: 'Unblock sender' }).waitFor();
});

test('hidden addresses stay in their place while their number is late', async () => {
  const page = await signIn('alice');
  await startWithout(page, '^/v1/addresses/hidden/limit');
  await press(page, 'Hide My Email');
  const address = page.getByText('shoppi-k3v9x2m4q@vorlix.example');
  // Hovering waits until the heading stands still, so the place is measured after the page has
  // finished moving.
  await page.getByRole('heading', { name: 'Hide My Email' }).hover();
  const place = await address.boundingBox();
  await control('DELETE', '/rules');
  await page.getByText('1/10 used').waitFor();
  expect(await address.boundingBox()).toEqual(place);
});

test('a member’s second factors and contact address are not called missing before they are known', async () => {
  const tablet = await service.signedIn('olivia');
  await tablet.send('PATCH', '/v1/members/u_mia', { body: { contactEmail: 'mia@home.example' } });
  const page = await signIn('olivia');
  // The pattern needs something after /v1/members/, so the list of members still loads and just
  // the single member is late.
  await startWithout(page, '^/v1/members/.+');
  await press(page, 'Users');
  await press(page, /^Mia Lund/);
  const contact = page.getByLabel('Contact email');
  await contact.waitFor();
  expect(await contact.isEditable()).toBe(false);
  expect(await page.getByText('Two-factor authentication').count()).toBe(0);
  await control('DELETE', '/rules');
  await page.getByText('Two-factor authentication').waitFor();
  expect(await contact.inputValue()).toBe('mia@home.example');
});

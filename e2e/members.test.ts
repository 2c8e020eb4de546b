/*
 * Checks how an owner and an administrator manage the users of an organization, on screen and in
 * what the service receives. Tests open the section through openBusiness or openSection, act
 * through choose and openMember, and read the request log through getChanges. Rules posted through
 * control make the service hold, refuse or drop an answer, so a rule must be in place before the
 * tap that sends the request. A held answer is released by deleting its rule by id; whatever the
 * test does before that happens while the request is under way. A second page or a session from
 * service.signedIn acts as another device.
 */
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { createPinVerifier } from '@/auth/lock/pin';
import { sha256Hex } from '../service/keys';
import { ACCOUNTS } from '../service/testing/client';
import { openBusiness, openSection } from './accounts';
import { control, getRequests, service, signIn } from './app';
import { findNameless } from './nameless';
import { findMiddle } from './touch';

/**
 * Sets fields in the service's record of a member directly, without a request from the page under
 * test.
 */
const change = (id: string, set: object) => control('POST', '/records', { kind: 'member', id, set });
/**
 * The back button of the device, which is separate from the "Back" button in the page.
 */
const pressBack = (page: Page) => page.evaluate(() => window.vorlixDevice?.pressBack());
/**
 * Matches any text within the row, so an address finds it as well as a name. After a renaming, the
 * row must be looked up by the new name.
 */
const row = (page: Page, name: string) => page.getByTestId('workspace-users-row').filter({ hasText: name });
/**
 * The button's name starts with the user's name and a comma. Anchoring the pattern there keeps out
 * buttons that mention the name further on.
 */
const openMember = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}, `) }).click();
/**
 * Returns whole log entries in order, so that tests can count them or look at their bodies.
 */
const getChanges = async (method: string) =>
  (await getRequests()).filter((one) => one.method === method && one.path.startsWith('/v1/members'));

/**
 * The item is looked up in the whole page, not in the row, so only one menu may be open.
 */
async function choose(page: Page, name: string, action: string): Promise<void> {
  await row(page, name).getByRole('button', { name: 'User actions' }).click();
  await page.getByRole('menuitem', { name: action }).click();
}

describe('two administrators', () => {
  test('see each other’s changes, and keep the text that they are typing', async () => {
    const olivia = await openBusiness('olivia', 'Users');
    await openMember(olivia, 'Mia Lund');
    // Typed but not saved, so it exists only in Olivia's page when Adam's change arrives.
    await olivia.getByLabel('Contact email').fill('mia@home.example');

    const adam = await openBusiness('adam', 'Users');
    await openMember(adam, 'Mia Lund');
    await adam.getByText('Only the organization owner can change roles.').waitFor();
    await adam.getByLabel('Full name').fill('Mia Berg');
    await adam.getByRole('button', { name: 'Save changes' }).click();
    await row(adam, 'Mia Berg').waitFor();

    // Olivia hasn't touched the name, so it follows the change without a reload, while her typed
    // address stays.
    await expect.poll(() => olivia.getByLabel('Full name').inputValue()).toBe('Mia Berg');
    expect(await olivia.getByLabel('Contact email').inputValue()).toBe('mia@home.example');
    await olivia.getByRole('button', { name: 'Save changes' }).click();
    await olivia.getByText('User updated').waitFor();
    // Only the changed field is sent. Sending the whole form could overwrite what another
    // administrator has saved meanwhile.
    expect((await getChanges('PATCH')).at(-1)?.body).toEqual({ contactEmail: 'mia@home.example' });

    await choose(olivia, 'Mia Berg', 'Grant admin access');
    await row(adam, 'Mia Berg').getByText('Admin', { exact: true }).waitFor();
    // Adam is no owner: once Mia is an administrator too, her row offers him no button at all.
    expect(await row(adam, 'Mia Berg').getByRole('button').count()).toBe(0);
  });

  test('see the users only while they have the right, and send no request that is refused', async () => {
    const adam = await openBusiness('adam', 'Users');
    await row(adam, 'Mia Lund').waitFor();
    const olivia = await openBusiness('olivia', 'Users');
    await choose(olivia, 'Adam Cole', 'Revoke admin access');
    await adam.getByText('This section isn’t available for your account.').waitFor();
    // Marks the place in the log after Adam has lost the section. Only requests from here on are
    // examined, which covers the time without the right and the moment when it returns.
    const seen = (await getRequests()).length;
    await choose(olivia, 'Adam Cole', 'Grant admin access');
    await row(adam, 'Mia Lund').waitFor();
    const denied = (await getRequests()).slice(seen).filter(({ status }) => status === 403);
    expect(denied).toEqual([]);
  });
});

test('a long address is shortened in its middle, and shown whole where there is room', async () => {
  const page = await openBusiness('olivia', 'Users');
  const address = row(page, 'Mia Lund').getByText('mia@acme.example');
  // The attribute holds the shortened text and is absent while the whole address fits.
  const getShown = () => address.getAttribute('data-shortened');
  expect(await getShown()).toBeNull();
  await page.setViewportSize({ width: 280, height: 640 });
  // Both ends have to survive: "mi" at the start and "le" at the end, with the ellipsis somewhere
  // between them.
  await expect.poll(getShown).toMatch(/^mi.*….*le$/);
  await page.setViewportSize({ width: 392, height: 640 });
  await expect.poll(getShown).toBeNull();
});

test('a menu does what it says, also if another device has done it meanwhile', async () => {
  const page = await openBusiness('olivia', 'Users');
  await row(page, 'Adam Cole').getByRole('button', { name: 'User actions' }).click();
  const revoke = page.getByRole('menuitem', { name: 'Revoke admin access' });
  await revoke.waitFor();
  const elsewhere = await service.signedIn('olivia');
  await elsewhere.send('PATCH', '/v1/members/u_adam', { body: { role: 'member' } });
  // The new role has reached this page while its menu is still open.
  await row(page, 'Adam Cole').getByText('Member', { exact: true }).waitFor();
  await revoke.click();
  await page.getByText('Admin access revoked').waitFor();
  // The menu keeps the meaning it had when it was opened. If it followed the new role, the same
  // tap would grant the access that it was meant to revoke.
  expect((await getChanges('PATCH')).at(-1)?.body).toEqual({ role: 'member' });
});

test('a new role shows at once, is sent once, and is reverted if the service refuses it', async () => {
  const page = await openBusiness('olivia', 'Users');
  // The path is a pattern, so part of it is enough. The refusal is held back until the rule is
  // deleted.
  const rule = { method: 'PATCH', path: 'u_mia', hold: true, status: 409, body: { message: 'Not today' } };
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  await choose(page, 'Mia Lund', 'Grant admin access');
  // Seen while the answer is still held, so the page shows the new role without waiting for the
  // service.
  await row(page, 'Mia Lund').getByText('Admin', { exact: true }).waitFor();
  // No actions are offered while the change is under way, which prevents a second one from
  // crossing it.
  expect(await row(page, 'Mia Lund').getByRole('button', { name: 'User actions' }).isVisible()).toBe(false);
  await control('DELETE', `/rules/${id}`);
  await page.getByText('Not today').waitFor();
  await row(page, 'Mia Lund').getByText('Member', { exact: true }).waitFor();
  // A refusal with 409 is final and isn't tried again.
  expect(await getChanges('PATCH')).toHaveLength(1);
});

test('a new user’s password is shown once, and isn’t lost before that', async () => {
  const page = await openBusiness('olivia', 'Users');
  await page.getByRole('button', { name: 'Add user' }).click();
  await page.getByLabel('Full name').fill('Ida Moe');
  // Differs from the existing "mia" only in its capital letter and must count as the same address.
  // The page notices this itself, as no POST is sent.
  await page.getByLabel('Corporate email').fill('Mia');
  await page.getByRole('button', { name: 'Create account' }).click();
  await page.getByText('A user with this email address already exists').waitFor();
  expect(await getChanges('POST')).toEqual([]);

  // The "$" limits the rule to the creation itself; a path that goes on after "members" isn't
  // held.
  const { id } = await control<{ id: string }>('POST', '/rules', {
    method: 'POST',
    path: '/v1/members$',
    hold: true,
  });
  await page.getByLabel('Corporate email').fill('ida');
  // The double click must create one user, not two.
  await page.getByRole('button', { name: 'Create account' }).dblclick();
  await expect.poll(() => getChanges('POST')).toHaveLength(1);
  // Neither way back may leave the page now: the password would be gone before anyone had seen it.
  await pressBack(page);
  await page.getByRole('button', { name: 'Back' }).click();
  await control('DELETE', `/rules/${id}`);

  await page.getByText('User created').waitFor();
  await page.evaluate(() => {
    navigator.clipboard.writeText = () => Promise.reject(new Error('Not allowed'));
  });
  await page.getByRole('button', { name: 'Copy password' }).click();
  await page.getByText('The password could not be copied. Write it down before you leave.').waitFor();
  // A change of the color scheme must not lose the password or cover it again. The button "Hide
  // password" shows that it is still visible.
  await page.evaluate(() => window.vorlixDevice?.setColorScheme('dark'));
  await page.getByRole('button', { name: 'Hide password' }).waitFor();
  await page.evaluate(() => window.vorlixDevice?.setColorScheme('light'));
  const password = await page.getByTestId('member-otp-value').innerText();
  const [creation] = await getChanges('POST');
  // The request carries the SHA-256 of the password. Comparing it with the hash of the displayed
  // text proves that the user is told the password that was really set.
  expect(creation?.body).toMatchObject({ username: 'ida', role: 'member', password: sha256Hex(password) });

  // "Done" invites the user at the address that was typed, and stays if that fails.
  const done = page.getByRole('button', { name: 'Done' });
  const contact = page.getByLabel('User’s contact email');
  // An address without a dot in its domain is refused before anything is sent.
  await contact.fill('ida@home');
  await done.click();
  await page.getByText('Enter a valid email address').waitFor();
  await contact.fill('ida@home.example');
  // One invitation fails, and the page must then stay open with the same password, since it isn't
  // shown again later.
  await control('POST', '/rules', { path: '/invite/send', times: 1, status: 500 });
  await done.click();
  await page.getByText('Invitation was not sent. Please try again.').waitFor();
  expect(await page.getByTestId('member-otp-value').innerText()).toBe(password);
  // The second tap of a double tap opens none of the users below.
  await done.dblclick();
  await page.getByText('Invite link sent to the user’s email').waitFor();
  // The button is reachable, so the list is shown and no user's page lies over it.
  await page.getByRole('button', { name: 'Add user' }).click({ trial: true });
  await row(page, 'ida@acme.example').waitFor();
});

test('an error in a user’s fields scrolls into sight, also after saving from far below', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  await page.getByLabel('Full name').fill('');
  await page.getByRole('button', { name: 'Save changes' }).click();
  await page.getByText('Enter a full name').waitFor();
  // The wrong field has the focus, so the browser has scrolled it into sight.
  await page.keyboard.type('Mia Berg');
  await page.getByRole('button', { name: 'Save changes' }).click();
  // The name typed without choosing a field has arrived in the right one, which proves where the
  // focus was.
  await row(page, 'Mia Berg').waitFor();
});

test('a late answer doesn’t leave the page that the user has opened meanwhile', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  // Without a status the rule only delays the real answer.
  const rule = { method: 'PATCH', path: 'u_mia', hold: true };
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  await page.getByLabel('Full name').fill('Mia Berg');
  await page.getByRole('button', { name: 'Save changes' }).click();
  // Leaves the page by hand while saving is still under way.
  await page.getByRole('button', { name: 'Back' }).click();
  await control('DELETE', `/rules/${id}`);
  await page.getByText('User updated').waitFor();
  // The list must still be open after the late answer. Going back once more on success would leave
  // it.
  await row(page, 'Mia Berg').waitFor();
});

test('a refusal that concerns a field is also told after the page was left', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  // This message belongs to the contact field, but that field is gone when the answer comes. It
  // has to appear as a general notice instead of being dropped with the page.
  const { id } = await control<{ id: string }>('POST', '/rules', {
    method: 'PATCH',
    path: 'u_mia',
    hold: true,
    status: 409,
    body: { message: 'User with this contact email already exists' },
  });
  await page.getByLabel('Contact email').fill('noah@home.example');
  await page.getByRole('button', { name: 'Save changes' }).click();
  await page.getByRole('button', { name: 'Back' }).click();
  // The list must be open before the answer is released, otherwise the refusal could still reach
  // the field.
  await row(page, 'Mia Lund').waitFor();
  await control('DELETE', `/rules/${id}`);
  await page.getByText('User with this contact email already exists').waitFor();
});

test('a deletion whose result can’t be known yet keeps nobody in its sheet, and is reported later', async () => {
  const page = await openBusiness('olivia', 'Users');
  // The deletion is carried out and then its answer is lost, so the page can't tell success from
  // failure.
  await control('POST', '/rules', { method: 'DELETE', path: 'u_mia', after: true, drop: true });
  // Reading the users fails as well, so the page can't find out by looking either, until this rule
  // is removed.
  const outage = { method: 'GET', path: '/v1/members', drop: true };
  const { id } = await control<{ id: string }>('POST', '/rules', outage);
  await choose(page, 'Mia Lund', 'Delete user');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete user' }).click();
  await page.getByText("We can't tell yet whether the user was deleted.").waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // With reading possible again, the page learns the result by itself and reports it.
  await control('DELETE', `/rules/${id}`);
  await page.getByText('User deleted', { exact: true }).waitFor();
  await row(page, 'Mia Lund').waitFor({ state: 'detached' });
});

test('a double tap on "Delete user" doesn’t confirm the deletion', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  // Hides the helper of the same name within this test: here it is the "Delete user" entry on the
  // member's page.
  const row = page.getByRole('button', { name: /^Delete user/ });
  await row.scrollIntoViewIfNeeded();
  // Measured before the sheet exists, as a second tap would fall on the same spot.
  const finger = await findMiddle(row);
  /** Whether the rising sheet ever puts its "Delete" button under the finger where a tap would press it. */
  const isPassingButtonReached = page.evaluate(
    (place) =>
      new Promise<boolean>((answer) => {
        // Becomes true once the button has been seen below the finger. Without it, a button first
        // found above the finger would end the watch at once.
        let isRising = false;
        // Looks once per frame until the button's top has reached the finger. With the finger at
        // 600, tops of 800 and 610 go on and 595 gives the answer. The element at the finger is
        // then compared with the button, so a button that takes no pointer events doesn't count as
        // reached.
        const look = () => {
          const button = document.querySelector('[data-testid="workspace-users-delete-confirm"]');
          const box = button?.getBoundingClientRect();
          isRising ||= box !== undefined && box.top > place.y;
          // A busy machine may draw no frame in which the button is exactly there. It is above the finger then.
          if (!button || !box || !isRising || box.top > place.y) requestAnimationFrame(look);
          else answer(button.contains(document.elementFromPoint(place.x, place.y)));
        };
        look();
      }),
    finger,
  );
  // The watch was started without waiting for it, because it can't end before this tap opens the
  // sheet.
  await page.touchscreen.tap(finger.x, finger.y);
  expect(await isPassingButtonReached).toBe(false);
});

test('text typed while a user is being saved stays and can be saved', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  const rule = { method: 'PATCH', path: 'u_mia', hold: true };
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  await page.getByLabel('Full name').fill('Mia Berg');
  await page.getByRole('button', { name: 'Save changes' }).click();
  // Typed while the first save is held, so the answer must neither clear the field nor close the
  // page.
  await page.getByLabel('Contact email').fill('mia@home.example');
  await control('DELETE', `/rules/${id}`);
  await page.getByText('User updated').waitFor();
  // The later text still counts as unsaved, and a second save sends it.
  await page.getByRole('button', { name: 'Save changes' }).click();
  await row(page, 'Mia Berg').waitFor();
  expect((await getChanges('PATCH')).at(-1)?.body).toMatchObject({ contactEmail: 'mia@home.example' });
});

test('an owner who changes the address sends from the new one at once', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Olivia Park');
  await page.getByTestId('workspace-member-username').fill('olivia.berg');
  await page.getByRole('button', { name: 'Save changes' }).click();
  await row(page, 'olivia.berg@acme.example').waitFor();
  // Two steps back, from the users to the settings and from there to the mail. The words only name
  // the stops.
  for (const _ of ['settings', 'mail']) await pressBack(page);
  await page.getByRole('button', { name: 'Compose' }).click();
  await page.getByRole('button', { name: 'To', exact: true }).click();
  await page.getByRole('textbox', { name: 'To', exact: true }).fill('mia@acme.example');
  await page.keyboard.press('Enter');
  await page.getByLabel('Subject').fill('My new address');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByText('Message sent').waitFor();
  const submission = (await getRequests()).find(({ path }) => path === '/v1/messages/submit');
  // The sender is the new address without a reload or a new sign-in.
  expect(submission?.body).toMatchObject({ from: { address: 'olivia.berg@acme.example' } });
});

test('the storage of a plan ends with the plan', async () => {
  const page = await openBusiness('olivia', 'Users');
  await row(page, 'Mia Lund').getByText('0.3 / 5 GB').waitFor();
  // Ends the plan in the service's records while the page is open.
  await control('POST', '/records', { kind: 'subscription', id: 'ws_1', set: { status: 'canceled' } });
  // The limit of 5 GB disappears and only the used storage remains. The old text "0.3 / 5 GB"
  // doesn't contain "0.3 GB", so this can't pass too early.
  await row(page, 'Mia Lund').getByText('0.3 GB').waitFor();
});

test('the back button leads from a new password to its member, not further', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Noah Reed');
  await page.getByText('Not activated').waitFor();
  // Left unsaved, to show that resetting the password keeps the member's page and its text.
  await page.getByLabel('Full name').fill('Noah Rey');
  await page.getByRole('button', { name: 'Reset password' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Reset password' }).click();
  await page.getByText('The user was signed out on all devices.', { exact: false }).waitFor();
  await pressBack(page);
  // One press must end here. A second step would reach the list, and the typed name would be lost.
  expect(await page.getByLabel('Full name').inputValue()).toBe('Noah Rey');
});

test('a new password is left without an invitation to the address that the user had before', async () => {
  // Set before the page is opened, so the address is already known and nobody types it.
  await change('u_noah', { contactAddress: 'noah@home.example' });
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Noah Reed');
  await page.getByRole('button', { name: 'Reset password' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Reset password' }).click();
  await expect.poll(() => page.getByLabel('User’s contact email').inputValue()).toBe('noah@home.example');
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByLabel('Full name').waitFor();
  // "Done" invites at an address that was typed, but an address that was merely filled in from the
  // record is no request to write to it.
  expect((await getRequests()).filter(({ path }) => path.endsWith('/invite/send'))).toEqual([]);
});

test('“Done” also invites at an address that replaced another while that one was invited', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Noah Reed');
  await page.getByRole('button', { name: 'Reset password' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Reset password' }).click();
  // Keeps the first invitation under way while the address is replaced.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/invite/send', hold: true });
  const contact = page.getByLabel('User’s contact email');
  await contact.fill('noah@work.example');
  await page.keyboard.press('Enter');
  await contact.fill('noah@home.example');
  // Pressed while the first invitation is unanswered, so "Done" has to send the second one before
  // it leaves the page.
  await page.getByRole('button', { name: 'Done' }).click();
  await control('DELETE', `/rules/${id}`);
  await page.getByLabel('Full name').waitFor();
  const invitations = (await getRequests()).filter(({ path }) => path.endsWith('/invite/send'));
  // The comparison also covers the number and the order: each address gets exactly one invitation.
  expect(invitations.map(({ body }) => body)).toMatchObject([
    { contactEmail: 'noah@work.example' },
    { contactEmail: 'noah@home.example' },
  ]);
});

test('a message that leads to another user takes nothing along that was typed for this one', async () => {
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Noah Reed');
  await page.getByText('Not activated').waitFor();
  // From here the test can move the page's timers ahead, and the long waits below cost no real
  // time.
  await page.clock.install();
  // The service sets the new password, but its answer is held back.
  const rule = { method: 'PATCH', path: 'u_noah', after: true, hold: true };
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  await page.getByRole('button', { name: 'Reset password' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Reset password' }).click();
  // The request must have arrived before the clock jumps, or the time limit could pass with
  // nothing sent.
  await expect.poll(() => getChanges('PATCH')).toHaveLength(1);
  // "Back" works again after the time limit of a request.
  await page.clock.fastForward(16_000);
  await page.getByRole('button', { name: 'Back' }).click();
  await control('DELETE', `/rules/${id}`);

  await openMember(page, 'Mia Lund');
  await page.getByLabel('Contact email').fill('mia@home.example');
  // Moves on by 11 seconds to reach the message with "Open", which leads from Mia's page to
  // Noah's.
  await page.clock.fastForward(11_000);
  await page.getByText('Open', { exact: true }).click();
  await page.getByText('Not activated').waitFor();
  // Noah's page now lies over Mia's, so the last field is his. It is empty, as the address typed
  // for Mia stayed with her.
  expect(await page.getByLabel('Contact email').last().inputValue()).toBe('');
  await pressBack(page);
  await page.getByText('Not activated').waitFor({ state: 'detached' });
  // Going back uncovers Mia's page with its unsaved text intact.
  expect(await page.getByLabel('Contact email').inputValue()).toBe('mia@home.example');
});

test('a user is deleted with the mail forwarded, restored, and deleted for good', async () => {
  const page = await openBusiness('olivia', 'Users');
  await choose(page, 'Mia Lund', 'Delete user');
  await page.getByRole('button', { name: 'Don’t forward' }).click();
  await page.getByRole('radio', { name: 'Don’t forward', checked: true }).waitFor();
  await page.getByRole('radio', { name: /adam@acme.example/ }).click();
  // The button that opened the choice now carries the chosen address, which confirms the selection
  // before the deletion.
  await page.getByRole('dialog').getByRole('button', { name: 'adam@acme.example' }).waitFor();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete user' }).click();
  await row(page, 'Mia Lund').waitFor({ state: 'detached' });
  // The recipient is sent by the id of the address, not by its text. With "immediate" false the
  // user can still be restored.
  expect((await getChanges('DELETE'))[0]?.body).toEqual({ forwardToAddressId: 'ad_adam', immediate: false });

  // Three of four users are left, and the count in the filter has followed the deletion.
  await page.getByRole('button', { name: 'Active (3)' }).click();
  await page.getByRole('menuitem', { name: 'Deleted users · 1' }).click();
  await choose(page, 'Mia Lund', 'Restore deleted user');
  await page.getByRole('button', { name: 'Restore', exact: true }).click();
  // Olivia was never deleted, so her row shows that the list of active users is back.
  await row(page, 'Olivia Park').waitFor();

  await openMember(page, 'Mia Lund');
  // Never saved. Once the user is deleted, the page must show the stored name again and not this
  // draft.
  await page.getByLabel('Full name').fill('Mia Berg');
  await page.getByRole('button', { name: 'Delete user' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete user' }).click();
  await page.getByText('Deleted user', { exact: true }).waitFor();
  expect(await page.getByLabel('Full name').inputValue()).toBe('Mia Lund');
  await page.getByRole('button', { name: 'Delete forever' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete forever' }).click();
  await page.getByText('User deleted permanently').waitFor();
  // After the final deletion the page returns to the active users, where Mia must be missing.
  await row(page, 'Olivia Park').waitFor();
  expect(await row(page, 'Mia Lund').count()).toBe(0);
});

test('the owner removes a user’s lost security key, also if it is already removed', async () => {
  const key = (id: string) => ({ id, name: id, transports: ['usb'], createdAt: '2025-03-03T10:00:00.000Z' });
  await change('u_mia', { webauthnKeys: [key('Blue'), key('Red')] });
  const page = await openBusiness('olivia', 'Users');
  await openMember(page, 'Mia Lund');
  // Each removal is confirmed and then asks for the account password again, so the helper goes
  // through the whole path for both keys.
  const remove = async (name: string) => {
    await page.getByRole('button', { name: `Delete ${name}` }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
    await page.getByLabel('Account password').fill('Orchard$901');
    await page.keyboard.press('Enter');
  };
  await remove('Blue');
  await page.getByText('Security key was deleted').waitFor();
  await page.getByText('Blue', { exact: true }).waitFor({ state: 'detached' });

  // The service removes the key and then answers 404, as if another device had been faster. The
  // page must treat this as done, with a notice of its own.
  await control('POST', '/rules', {
    method: 'DELETE',
    path: '/webauthn/',
    after: true,
    status: 404,
    body: { error: 'Security key not found' },
  });
  await remove('Red');
  await page.getByText('This factor was already removed').waitFor();
  // No key is left, so the factor itself counts as off.
  await page.getByText('Disabled').waitFor();
});

test('after another device has changed the password, deleting a key asks for the new one', async () => {
  const key = { id: 'Blue', name: 'Blue', transports: ['usb'], createdAt: '2025-03-03T10:00:00.000Z' };
  await change('u_mia', { webauthnKeys: [key] });
  const page = await signIn('olivia');
  const elsewhere = await service.signedIn('olivia');
  const { address, phrase } = ACCOUNTS.olivia;
  // The recovery phrase sets a new password from the other session, and this page is still signed
  // in from before.
  const recovery = buildRecoveryRequest({ address }, phrase, 'Fresh#2025');
  await elsewhere.post('/v1/auth/recovery', recovery, await elsewhere.ticket());
  // Stores a PIN lock in the form of a verifier, not the PIN itself. The app reads it when it
  // starts, which is why the page is reloaded.
  const lock = { pinCode: createPinVerifier('2468'), isSecuritySetupCompleted: true };
  await page.evaluate((text) => localStorage.setItem('default/security_data', text), JSON.stringify(lock));
  await page.reload();
  const givePin = async () => {
    await page.getByRole('dialog', { name: /PIN code|Verify/ }).waitFor();
    await page.keyboard.type('2468');
  };
  // The first PIN opens the app after the reload; the deletion below asks for it once more.
  await givePin();

  await openSection(page, 'Users');
  await openMember(page, 'Mia Lund');
  await page.getByRole('button', { name: 'Delete Blue' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await givePin();
  await page.getByLabel('Account password').fill('Fresh#2025');
  await page.keyboard.press('Enter');
  await page.getByText('Security key was deleted').waitFor();
  // Exactly one request: the page asked for the new password first and didn't try the deletion
  // with an older one.
  expect(await getChanges('DELETE')).toHaveLength(1);
});

test('two thousand users are sorted and scrolled, and each is found as a recipient of forwarded mail', async () => {
  // Padded to four digits, from 0000 to 1999, so that sorting as text gives the same order as
  // sorting by number.
  const ids = Array.from({ length: 2000 }, (_, place) => String(place).padStart(4, '0'));
  // Storage grows with the number while addresses run the other way: Person 0000 has 9999x and
  // Person 1999 has 8000x. Sorting by the wrong field therefore shows.
  const members = ids.map((id) => ({
    id: `u_${id}`,
    fullName: `Person ${id}`,
    domainRole: 'member',
    deleted: false,
    domainAddress: `${9999 - Number(id)}x@acme.example`,
    usedStorage: Number(id),
  }));
  const addresses = members.map(({ id, domainAddress, fullName }) => ({
    addressId: id,
    address: domainAddress,
    memberFullName: fullName,
  }));
  // The escaped question mark limits the rule to the list with its query, so requests for single
  // members aren't answered with two thousand.
  await control('POST', '/rules', { method: 'GET', path: '/v1/members\\?', status: 200, body: { members } });
  await control('POST', '/rules', { path: '/forward-addresses', status: 200, body: { addresses } });

  const page = await openBusiness('olivia', 'Users');
  await row(page, 'Person 0000').waitFor();
  expect(await findNameless(page)).toEqual([]);
  await page.getByRole('button', { name: 'Name' }).click();
  await page.getByRole('menuitem', { name: 'By used storage' }).click();
  // The largest storage comes first, so the last person is now at the top.
  await row(page, 'Person 1999').waitFor();
  // The list draws only the visible rows and a few more.
  expect(await page.getByTestId('workspace-users-row').count()).toBeLessThan(60);

  // The rows are in their visible order in the page, also after scrolling, as keyboards and screen readers need it.
  await page.mouse.move(200, 500);
  // Down and up again, because rows that return to the top must also be put back in their place in
  // the page and not appended.
  for (const [way, name] of [
    [2500, 'Person 1970'],
    [-2500, 'Person 1999'],
  ] as const) {
    await page.mouse.wheel(0, way);
    // Hovering waits until the row is there and has stopped moving, so the names are read from a
    // settled list.
    await row(page, name).hover();
    const names = await page.getByTestId('workspace-users-row-name').allInnerTexts();
    // The names come in the order of the document and must descend, like the storage. The copy is
    // needed because sort changes its array in place.
    expect(names).toEqual([...names].sort().reverse());
  }

  await choose(page, 'Person 1999', 'Delete user');
  await page.getByRole('button', { name: 'Don’t forward' }).click();
  // Finds the address by its owner's name, regardless of capitals; the address itself doesn't
  // contain 1234, as 9999 − 1234 is 8765.
  await page.getByLabel('Search addresses').fill('person 1234');
  await page.getByRole('radio', { name: /Person 1234/ }).click();
  await page.getByRole('button', { name: '8765x@acme.example' }).waitFor();
});

/*
 * Feeds the application with events that come from outside its screens, such as pushes, links,
 * shared files, the phone's back button and a new configuration, and checks which screen they
 * leave in front. The simulated phone lives in the page as window.vorlixDevice. For new mail,
 * announce first stores the message at the service and then delivers the push, so the message
 * exists when the notification is pressed; tapNotification adds the press. Many tests place such
 * an event in the middle of something else, so the order of their steps is what they test.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createPinVerifier } from '@/auth/lock/pin';
import type { Exchange } from '../service/http/requestLog';
import { ACCOUNTS } from '../service/testing/client';
import type { VorlixDevice } from '../src/platform/vorlixDevice';
import { addAccount, openProfile, profile } from './accounts';
import { control, enterCredentials, getRequests, openApp, service, signIn } from './app';
import { openForSecond, readProfile } from './settings';

/** Triggers an event of the phone, such as a link or a notification. */
const happen = <Result>(page: Page, event: (phone: VorlixDevice) => Result) =>
  page.evaluate(`(${event})(window.vorlixDevice)`) as Promise<Result>;

/**
 * The data of a push as the phone receives it, with the uid as text. It belongs to a message that
 * the inbox already has, so it can be delivered without posting one. The code in the body is what
 * gives the notification its copy button.
 */
const MAIL = {
  type: 'email',
  mailbox: 'alice-inbox',
  id: '93',
  userId: 'u_alice',
  sender: 'Dana Fox',
  body: 'Your verification code is 482913',
};

/** A message arrives. Resolves to the id of its notification. */
async function announce(page: Page, to: 'alice' | 'bob', subject: string, more = {}): Promise<string> {
  // The sender's name matters to the test that selects a message from Zoe after such an
  // announcement.
  const from = { name: 'Zoe', address: 'zoe@example.com' };
  // The service picks the uid, and the mailbox too unless more names a folder. Both are needed to
  // build the push and the id below.
  const { uid, mailbox } = await control<{ uid: number; mailbox: string }>('POST', '/messages', {
    to,
    from,
    subject,
    ...more,
  });
  const data = { type: 'email', mailbox, id: String(uid), userId: `u_${to}` };
  // The value is handed over as an argument, because the function runs in the page and can't see
  // the variables of the test. The same holds for functions given to happen, which are sent as
  // text; those use literals only.
  await page.evaluate((sent) => window.vorlixDevice?.deliverPush({ data: sent }), data);
  // The application names its notifications by this scheme, for example email:alice-inbox:93.
  const id = `email:${mailbox}:${uid}`;
  const isShown = () =>
    page.evaluate((shown) => window.vorlixDevice?.notifications.some((note) => note.id === shown), id);
  // The push only brings data; the notification is the application's answer to it. Pressing before
  // it is shown would find nothing to press.
  await expect.poll(isShown).toBe(true);
  return id;
}

/** A message arrives, and the user taps its notification. */
async function tapNotification(page: Page, to: 'alice' | 'bob', subject: string, more = {}): Promise<void> {
  const id = await announce(page, to, subject, more);
  await page.evaluate((shown) => window.vorlixDevice?.pressNotification(shown), id);
  // Hidden headings count too, because the message may open behind something, such as the dialog
  // that asks for the PIN.
  await page.getByRole('heading', { name: subject, includeHidden: true }).waitFor();
}

test('notifications come once the user has allowed them, and open their message', async () => {
  // Placed in the storage before the first load, so the application finds it at its start. The
  // test of a new PIN further down overwrites this record, and there the sign-in leads to the
  // creation of a PIN.
  const localStorage = [{ name: 'default/security_data', value: '{"isSecurityOptional":true}' }];
  const page = await openApp({
    storageState: { cookies: [], origins: [{ origin: service.url, localStorage }] },
  });
  await happen(page, (phone) => phone.setPush({ token: 'token-1' }));
  await enterCredentials(page, 'alice');
  const turnOn = page.getByRole('button', { name: 'Turn on notifications' });
  await turnOn.waitFor();
  // The back button must not close the letter that opens behind the question.
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/compose'));
  // It is enough that the field exists, since the question about notifications still lies above
  // the letter.
  await page.getByLabel('Subject').waitFor({ state: 'attached' });
  await happen(page, (phone) => phone.pressBack());
  // This click works only if the back button has left the question open as well.
  await turnOn.click();
  // The field can still be filled, so the back button did not close the letter.
  await page.getByLabel('Subject').fill('Half a thought');
  const getRegistrations = async () =>
    (await getRequests()).filter(({ method, path }) => method === 'PUT' && path.endsWith('/users/devices'));
  // The device is registered once, after the user has agreed.
  await expect.poll(getRegistrations).toHaveLength(1);

  await page.evaluate((data) => window.vorlixDevice?.deliverPush({ data }), MAIL);
  // Returns plain arrays, because the result has to be copied from the page to the test.
  const shown = () =>
    happen(page, (phone) => phone.notifications.map(({ id, title, action }) => [id, title, action]));
  const announced = ['email:alice-inbox:93', 'Dana Fox', { id: 'copy-otp', title: 'Copy code 482913' }];
  await expect.poll(shown).toEqual([announced]);
  // The second argument names the button of the notification. Without it, as in the last press of
  // this test, the message itself is opened.
  await happen(page, (phone) => phone.pressNotification('email:alice-inbox:93', 'copy-otp'));
  await page.getByText('Code copied').waitFor();
  expect(await happen(page, (phone) => phone.getClipboard())).toBe('482913');
  // Using the button removes the notification, so the same push can be delivered again below and
  // gives exactly one.
  await expect.poll(shown).toEqual([]);

  await page.evaluate((data) => window.vorlixDevice?.deliverPush({ data }), MAIL);
  await expect.poll(shown).toHaveLength(1);
  await happen(page, (phone) => phone.pressNotification('email:alice-inbox:93'));
  await page.getByRole('heading', { name: 'Re: Dinner on Friday' }).waitFor();
});

test('the shortcuts on the phone’s home screen open a new letter and the search', async () => {
  const page = await signIn('alice');
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/compose'));
  await page.getByRole('heading', { name: 'New message' }).waitFor();
  // The letter is closed first, so the search doesn't open on top of it.
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/search'));
  await page.getByLabel('Search text').waitFor();
});

test('files shared from another application are in a new letter, above the one being written', async () => {
  const page = await signIn('alice');
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/compose'));
  await page.getByLabel('Subject').fill('Half a thought');
  // The blob is made inside the page, because its address is valid only in the context that
  // created it.
  await page.evaluate(() => {
    const uri = URL.createObjectURL(new Blob(['The harbour in June']));
    window.vorlixDevice?.shareFiles([{ uri, fileName: 'notes.txt' }]);
  });
  await page.getByLabel('notes.txt', { exact: true }).waitFor();
  // Two letters are open and both have this button; the last one belongs to the letter on top,
  // which holds the file.
  await page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await page.getByLabel('notes.txt', { exact: true }).waitFor({ state: 'detached' });
  // Closing the upper letter uncovers the first one with its text unchanged.
  expect(await page.getByLabel('Subject').inputValue()).toBe('Half a thought');
  const alice = await service.signedIn('alice');
  // Any of the two letters may be the newest draft.
  const readDraftFiles = async () => {
    const { body } = await alice.get('/v1/mailboxes/alice-drafts/messages');
    const drafts: { attachments?: { filename: string }[] }[] = body.results.slice(0, 2);
    // Collects the file names of both drafts in one list. The expected single entry thus means
    // that one letter has the file and the other has none. A draft without attachments adds
    // nothing.
    return drafts.flatMap(({ attachments = [] }) => attachments.map(({ filename }) => filename));
  };
  await expect.poll(readDraftFiles).toEqual(['notes.txt']);
});

/** Sets a PIN and restarts the application, which then asks for it. */
async function lock(page: Page): Promise<void> {
  // The record holds what createPinVerifier derives from 2468, so typing 2468 opens the lock.
  // Writing it replaces the whole stored record, including settings that were there before.
  const record = JSON.stringify({ pinCode: createPinVerifier('2468'), isSecuritySetupCompleted: true });
  await page.evaluate((text) => localStorage.setItem('default/security_data', text), record);
  await page.reload();
  // Callers can rely on the lock being on screen, so what they do next happens behind it.
  await page.getByRole('dialog', { name: 'Enter PIN code' }).waitFor();
}

test('a shared file waits until the PIN is typed', async () => {
  const page = await signIn('alice');
  await lock(page);
  // The name comes with a path, and the letter must show only its last part, notes.txt. The
  // address leads to no content, which doesn't matter here: the test looks just for the name.
  await happen(page, (phone) => phone.shareFiles([{ uri: 'blob:gone', fileName: '../keys/notes.txt' }]));
  // The digits go to the dialog without a field being chosen first.
  await page.keyboard.type('2468');
  await page.getByLabel('notes.txt', { exact: true }).waitFor();
});

test('a message that a notification opens behind the lock stays unread until the PIN is typed', async () => {
  const page = await signIn('alice');
  await lock(page);
  await tapNotification(page, 'alice', 'The keys of the boat', { html: '<p>They hang by the door</p>' });
  const text = page.frameLocator('iframe').getByText('They hang by the door');
  // The text exists in the page although the lock covers it. Waiting for it makes the next check
  // meaningful: the message has been opened and is still unread.
  await text.waitFor({ state: 'attached' });
  const isRead = async () => {
    // Asks the service through a client of its own, so the answer doesn't depend on what the
    // locked page shows.
    const { body } = await (await service.signedIn('alice')).get('/v1/mailboxes/alice-inbox/messages');
    return body.results.find(({ subject }: { subject: string }) => subject === 'The keys of the boat').seen;
  };
  // Checked once and not polled: the value must already be false, and a poll would pass on a later
  // change as well.
  expect(await isRead()).toBe(false);
  await page.keyboard.type('2468');
  await expect.poll(isRead).toBe(true);
});

test('a message that another device has moved becomes read when its notification opens it', async () => {
  const page = await signIn('alice');
  const tablet = await service.signedIn('alice');
  const from = { name: 'Zoe', address: 'zoe@example.com' };
  const message = { to: 'alice', from, subject: 'The keys of the boat', text: 'They hang by the door' };
  const { uid, mailbox } = await control<{ uid: number; mailbox: string }>('POST', '/messages', message);
  // The application reads new messages before they are opened.
  const isLoaded = ({ path }: Exchange) => path.endsWith(`${mailbox}/messages/${uid}`);
  await expect.poll(async () => (await getRequests()).some(isLoaded)).toBe(true);
  const data = { type: 'email', mailbox, id: String(uid), userId: 'u_alice' };
  // Delivered before the message is moved, so the notification keeps naming the old mailbox.
  await page.evaluate((sent) => window.vorlixDevice?.deliverPush({ data: sent }), data);
  const batch = [{ mailbox, uid, sourceMailbox: mailbox }];
  await tablet.send('PUT', '/v1/mailboxes/messages', { body: { destination: 'alice-travel', batch } });
  // Waits until the application has learned of the move. Only then does the press below use an
  // address that it knows to be outdated.
  await page.getByRole('tab', { name: 'Travel, 1 unread' }).waitFor();
  await page.evaluate((note) => window.vorlixDevice?.pressNotification(note), `email:${mailbox}:${uid}`);
  await page.frameLocator('iframe').getByText('They hang by the door').waitFor();
  // The uid is the same in the new folder, so the message can be read there with the number from
  // before the move.
  const readMark = async () => (await tablet.get(`/v1/mailboxes/alice-travel/messages/${uid}`)).body.seen;
  await expect.poll(readMark).toBe(true);
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  // The name without a count shows that the page, and not just the service, takes the message as
  // read.
  await page.getByRole('tab', { name: 'Travel', exact: true }).waitFor();
});

test('a notification for another account opens there, and the letter being written stays with the first account', async () => {
  const page = await signIn('bob');
  await page.getByRole('button', { name: 'Profile', exact: true }).click();
  await page.getByRole('button', { name: 'Add new account' }).click();
  await page.getByText('Another account').click();
  await enterCredentials(page, 'alice');
  // The password field disappears when the second sign-in is done. From here on alice is the
  // account on screen, and the letter below is hers.
  await page.getByLabel('Your password').waitFor({ state: 'detached' });
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/compose'));
  await page.getByLabel('Subject').fill('Half a thought');

  // Bob's message opens while alice's letter is unfinished, so the draft has to be saved although
  // the account changes.
  await tapNotification(page, 'bob', 'The keys of the boat');

  const readDrafts = async (login: 'alice' | 'bob') => {
    const { body } = await (await service.signedIn(login)).get(`/v1/mailboxes/${login}-drafts/messages`);
    return (body.results as { subject: string }[]).map(({ subject }) => subject);
  };
  await expect.poll(() => readDrafts('alice')).toContain('Half a thought');
  // One look is enough, because the draft has already been found with alice.
  expect(await readDrafts('bob')).not.toContain('Half a thought');
  // Leaving the message must lead to the list and not to the letter.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await page.getByRole('button', { name: 'Profile', exact: true }).waitFor();
});

test('a notification for another account opens there, also while a sealed message is being opened', async () => {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'alice');
  // The notification is prepared but not pressed yet, because the press has to fall into the short
  // time in which the sheet closes.
  const id = await announce(page, 'bob', 'The keys of the boat');
  await page.getByText('Contract', { exact: true }).first().click();
  await page.getByLabel('Password', { exact: true }).fill('Sunflower 7');
  const unlock = page.getByRole('button', { name: 'Unlock' });
  // A trial click waits until the button could be clicked, and so until it stands still, but
  // doesn't click it. The position read below is therefore the one at rest.
  await unlock.click({ trial: true });
  // The function that runs in the page needs the element itself, which a locator can't give it.
  const button = await unlock.elementHandle();
  const top = (await unlock.boundingBox())?.y ?? 0;
  // The wait after this click ends when the button is more than one pixel below its place. With a
  // top of 600, for example, it ends past 601, while the sheet is still moving.
  await unlock.click();
  // The sheet that asks for the password begins to close.
  await page.waitForFunction(([moved, y]) => moved.getBoundingClientRect().top > y + 1, [
    button!,
    top,
  ] as const);
  await page.evaluate((shown) => window.vorlixDevice?.pressNotification(shown), id);
  await page.getByRole('heading', { name: 'The keys of the boat' }).waitFor();
});

test('a new PIN locks the application, even if a notification is opened while the fingerprint is offered', async () => {
  const page = await openApp();
  // Overwrites the record with one that has no PIN, so the sign-in must ask for a new one. Locking
  // is set to happen at once, without a delay to wait for.
  await page.evaluate(() => localStorage.setItem('default/security_data', '{"lockTime":"immediate"}'));
  await happen(page, (phone) => phone.setBiometrics('TouchID'));
  await page.reload();
  await enterCredentials(page, 'alice');
  const locked = page.getByRole('dialog', { name: 'Enter PIN code' });
  // The PIN is entered twice, and the second heading shows when the second round has begun.
  for (const title of ['Create a PIN code', 'one more time']) {
    await page.getByRole('heading', { name: title }).waitFor();
    // The keys on the screen are pressed one by one; the exact name keeps a digit from matching a
    // longer label.
    for (const digit of '2468') await page.getByRole('button', { name: digit, exact: true }).click();
  }
  await page.getByRole('button', { name: 'Use Fingerprint' }).waitFor();
  // The offer of the fingerprint is left unanswered. The search and the message open while it
  // waits, and the lock must work all the same.
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/search'));
  await tapNotification(page, 'alice', 'The keys of the boat');
  // Leaving and returning is what triggers the lock, and the PIN that was just created must open
  // it.
  await happen(page, (phone) => phone.setAppState('background'));
  await happen(page, (phone) => phone.setAppState('active'));
  await locked.waitFor();
  await page.keyboard.type('2468');
  await locked.waitFor({ state: 'detached' });
  // Uncovers the screens one after another: first the message goes, then the offer is answered,
  // then the search appears.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await page.getByRole('button', { name: 'Remind me later' }).click();
  await page.getByLabel('Search text').waitFor();
  // Repeated because the offer has now been answered; the lock must still work after that.
  await happen(page, (phone) => phone.setAppState('background'));
  await happen(page, (phone) => phone.setAppState('active'));
  await locked.waitFor();
});

test('notifications for two accounts don’t disturb the sign-up of a third one', async () => {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'alice');
  await openProfile(page, ACCOUNTS.alice.address);
  await profile(page).getByRole('button', { name: 'Add new account' }).click();
  await page.getByText('Another account').click();
  await page.getByRole('button', { name: 'Sign up' }).click();
  await page.getByLabel('Name').fill('Nora Field');
  await page.getByRole('button', { name: 'Submit', exact: true }).click();
  await page.getByLabel('Your mail address').fill('nora.field');
  // The two messages belong to different accounts, so the account on screen changes while the form
  // of the third one waits.
  await tapNotification(page, 'bob', 'The keys of the boat');
  await tapNotification(page, 'alice', 'The sails');
  // The message opened last lies on top, so the last back button is the one to press.
  await page.getByRole('button', { name: 'Back', exact: true }).last().click();
  expect(await page.getByLabel('Your mail address').inputValue()).toContain('nora.field');
});

test('a question closes when a notification brings another account on screen', async () => {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'alice');
  await openProfile(page, ACCOUNTS.alice.address);
  await profile(page).getByRole('button', { name: 'Log Out' }).click();
  const question = page.getByRole('alertdialog', { name: 'Log Out' });
  // The question must be on screen before the notification comes, or its absence afterwards would
  // mean nothing.
  await question.waitFor();
  await tapNotification(page, 'bob', 'The keys of the boat');
  await question.waitFor({ state: 'detached' });
  // The trial click succeeds only if nothing covers the button, so no remains of the question lie
  // over bob's message.
  await page.getByRole('button', { name: 'More actions' }).click({ trial: true });
});

test('a name that is being typed is saved when a notification brings another account on screen', async () => {
  const page = await openForSecond('Account');
  await page.getByLabel('Visible name').fill('Alice Winter');
  // The name has not been submitted in any way. Opening the message of the other account is what
  // makes the form save it.
  await tapNotification(page, 'bob', 'Lunch?');
  // The name must be stored with alice, the account being edited, although bob is on screen by
  // now.
  await expect.poll(async () => (await readProfile('alice')).name).toBe('Alice Winter');
});

test('a notification or link closes menus, sheets and the selection', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').click();
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menu').waitFor();
  await tapNotification(page, 'alice', 'The keys of the boat');
  await page.getByRole('menu').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Back', exact: true }).last().click();
  // The list of messages must be in front again before a message is selected in it.
  await page.getByRole('button', { name: 'Profile', exact: true }).waitFor();

  // Finds the message that the notification above has brought, as its sender is Zoe.
  await page.getByRole('checkbox', { name: 'Select message from Zoe' }).first().click();
  await page.getByRole('button', { name: 'Move to', exact: true }).click();
  await page.getByRole('dialog').waitFor();
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/search'));
  await page.getByLabel('Search text').fill('boat');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The link must end the selection too, and not just close the sheet that was opened for it.
  expect(await page.getByRole('button', { name: 'Cancel selection' }).count()).toBe(0);
});

test('a notification closes the question for the password, which returns only on a page that needs it', async () => {
  const page = await signIn('alice');
  // Several screens can lie above each other with buttons of the same name; the last match is the
  // topmost one.
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  await openProfile(page, ACCOUNTS.alice.address);
  // The pattern fits the beginning of the row's name, so text that follows it doesn't matter.
  for (const row of ['Settings', 'Privacy & Security', /^Recovery email/]) await press(row);
  const password = page.getByLabel('Account password');
  await password.waitFor();
  await tapNotification(page, 'alice', 'The keys of the boat');
  // After the message is left, the page for the recovery email needs the password again. The
  // question must therefore be back, since the next button belongs to it.
  await press('Back');
  await press('Forgot password?');
  await page.getByLabel('Your Seed Phrase').waitFor();
  // Comes while the seed phrase is being asked for. On return the question starts over with the
  // password.
  await tapNotification(page, 'alice', 'The boat itself');
  await press('Back');
  await password.waitFor();
  // Cancels the question, goes back and walks to the deletion of the account, which asks for the
  // same password.
  for (const way of ['Cancel', 'Back', 'Account', 'Delete account', 'Delete']) await press(way);
  await password.waitFor();
  await tapNotification(page, 'alice', 'The sails');
  // Here the question must not return: the page shows its button, and pressing that button works
  // because nothing lies above it.
  await press('Back');
  await press('Delete account');
});

test('a new letter stays open when the user cancels the password of the sealed message below it', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').waitFor();
  await tapNotification(page, 'alice', 'The keys of the boat', {
    html: '<p>On the hook</p>',
    password: 'Tide!5',
  });
  // The message is sealed, so opening it brings up the question for its password. The link is
  // opened while this question waits.
  await page.getByRole('dialog', { name: 'Unlock message' }).waitFor();
  await happen(page, (phone) => phone.openLink('vorlixmail://quick-action/compose'));
  await page.getByRole('dialog', { name: 'Unlock message' }).waitFor({ state: 'detached' });
  // The letter accepts text, so the question has gone without taking the letter with it.
  await page.getByLabel('Subject').fill('Where are the keys?');
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  // The click goes through only if neither the question nor the sealed message covers the list
  // after the letter is closed.
  await page.getByRole('button', { name: 'Profile', exact: true }).click();
});

/** The application reads its configuration at the start, so the configuration is set before the page loads. */
async function openWithConfig(android: object, isDirect = false): Promise<Page> {
  const page = await openApp();
  // The script runs at the next load, ahead of the page's own scripts. That is why the page,
  // already open, is reloaded at the end.
  await page.addInitScript(
    ([config, direct]) => {
      // The simulated phone doesn't exist yet when the script starts, so a timer looks for it
      // again and again and stops at the first success.
      const timer = setInterval(() => {
        if (!window.vorlixDevice?.setRemoteConfig) return;
        clearInterval(timer);
        // The window itself serves as the installer. It begins without permission to install, and
        // its list, installed, becomes a global variable that a test can read.
        if (direct)
          window.vorlixDevice.setPackageInstaller(
            Object.assign(window, { canInstall: false, installed: [] }),
          );
        // The configuration travels as JSON text under one key. The same settings are given for
        // android and androidWeb.
        window.vorlixDevice.setRemoteConfig({ app_update_config: JSON.stringify(config) });
      });
    },
    [{ android, androidWeb: android }, isDirect] as const,
  );
  await page.reload();
  return page;
}

test('a version that is too old must be updated, and otherwise the update is only offered', async () => {
  const required = await openWithConfig({ requiredEnabled: true, required: '99.0.0' });
  await required.getByRole('alertdialog', { name: 'Update required' }).waitFor();
  // Escape must not close a required update, so its button has to be there afterwards.
  await required.keyboard.press('Escape');
  await required.getByRole('button', { name: 'Update app' }).waitFor();

  const offered = await openWithConfig({ recommendedEnabled: true, recommended: '98.0.0' });
  await offered.getByRole('button', { name: 'Not now' }).click();
  await offered.getByRole('dialog', { name: 'New version available' }).waitFor({ state: 'detached' });
  // The sign-in form can be used once the offer has been declined.
  await offered.getByLabel('Email address').fill(ACCOUNTS.alice.address);
});

test('only an Android package is passed to the installer', async () => {
  const page = await openWithConfig({ requiredEnabled: true, required: '99.0.0' }, true);
  // The page of a network that wants a sign-in first. It comes with the default status 200, so the
  // status alone doesn't tell it from a package.
  const signInPage = { body: '<html>Welcome to our network</html>', contentType: 'text/html' };
  // Three answers for three requests: an error, a web page and finally a body that begins like a
  // zip file, the format of Android packages.
  const answers = [{ status: 404, body: 'Not here' }, signInPage, { body: 'PK\x03\x04 the new version' }];
  await page.route('https://content.vorlix.example/update/*', (route, request) => {
    const { origin = '' } = request.headers();
    // Requests with credentials don't accept a wildcard as origin, so the origin of the request is
    // sent back.
    const headers = { 'access-control-allow-origin': origin, 'access-control-allow-credentials': 'true' };
    // Takes the answers in order, one for each request, so the length of the list shows how many
    // requests are still to come.
    return route.fulfill({ ...answers.shift(), headers });
  });
  await page.getByRole('button', { name: 'Update app' }).click();
  // The installer has no permission yet, so it is asked for here. The first download then takes
  // the 404 and leaves two answers.
  await page.getByRole('button', { name: 'Allow installs' }).click();
  // A second failure looks like the first, so the number of answers left proves that each tap sent a request.
  for (const left of [1, 0]) {
    // The first tap receives the web page and leaves one answer; the second receives the package
    // and leaves none.
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect.poll(() => answers.length).toBe(left);
  }
  await page.getByRole('button', { name: 'Update app' }).waitFor();
  // Three downloads, but only one call to the installer: the error and the web page never reached
  // it. The text is run as code in the page, where the list is global.
  expect(await page.evaluate('installed.length')).toBe(1);
});

test('a required update can be tried again when its download has stopped', async () => {
  const page = await openWithConfig({ requiredEnabled: true, required: '99.0.0' }, true);
  await page.getByRole('button', { name: 'Update app' }).click();
  let isAsked = false;
  // The request is noted but not answered, so the download stays open without any progress.
  await page.route('https://content.vorlix.example/update/*', () => {
    isAsked = true;
  });
  // Replaces the page's clock before the download starts, so that timers set by the download obey
  // the test.
  await page.clock.install();
  await page.getByRole('button', { name: 'Allow installs' }).click();
  // Time may move only after the request has gone out; otherwise it could pass before the download
  // has begun to wait.
  await expect.poll(() => isAsked).toBe(true);
  // Lets a minute pass at once. By then the application must have given up and offer another try.
  await page.clock.runFor(60_000);
  await page.getByRole('button', { name: 'Try again' }).waitFor();
});

/*
 * Drives the letter composer in a real browser page and compares what the page shows with what the
 * mail service holds. Every test signs in first, acts on the page through the helpers, and then
 * waits for a label on the screen or reads a folder through a client of its own. `control` changes
 * the service during a test: it moves the clock on, or sets rules that answer, hold or drop
 * requests whose path fits a pattern. The place of a rule among the steps matters, since it should
 * catch one certain request and let the earlier ones pass. Several tests also use
 * `window.vorlixDevice` for the back button, shared files, pushes and the change to the
 * background.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { prepareJourney } from './accounts';
import { control, enterCredentials, getRequests, service, signIn } from './app';
import { addRecipient, BOB, countKept, encryptByPassword, getText, press, readKept, write } from './letters';
import { paste } from './paste';
import { findMiddle, readTarget, tapAfterPaging } from './touch';

/**
 * Returns only once the text field is there, so that callers can fill and type at once without
 * losing characters to an editor that is still loading.
 */
async function openComposer(page: Page): Promise<void> {
  await press(page, 'Compose');
  await getText(page).waitFor();
}

interface Letter {
  subject: string;
  html?: string[] | string;
  encryptionType?: string;
}

/** The subjects in a folder of the user, newest first. */
async function readFolder(login: 'alice' | 'bob', folder: string): Promise<string[]> {
  // Asks the service and not the page, so a result proves that the letter has reached the mailbox,
  // whatever the screen shows.
  const client = await service.signedIn(login);
  // The id of a mailbox is made of login and folder: `alice` and `drafts` give `alice-drafts`.
  const { body } = await client.get(`/v1/mailboxes/${login}-${folder}/messages`);
  return body.results.map(({ subject }: Letter) => subject);
}

test('a letter leaves when it can’t be undone any more, and arrives as it was written', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await addRecipient(page, BOB);
  await page.getByLabel('Subject').fill('Lunch on Monday');
  await write(page, 'At noon, by the harbour?');
  await press(page, 'Send');
  await page.getByText('Sending message...').waitFor();
  await page.getByText('Message sent').waitFor();
  // Moves the service's clock on by 71 seconds, so that the test needn't sit through the time in
  // which Undo is possible.
  await control('POST', '/time', { addMs: 71_000 });
  await expect.poll(() => readFolder('bob', 'inbox')).toContain('Lunch on Monday');
  // One read is enough here: the letter has already arrived at Bob's, and by then its draft must
  // be gone.
  expect(await readFolder('alice', 'drafts')).not.toContain('Lunch on Monday');
});

test('Undo brings a letter back with everything in it', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await addRecipient(page, BOB);
  await page.getByLabel('Subject').fill('Too early');
  await write(page, 'Half a sentence');
  await press(page, 'Send');
  await press(page, 'Undo');
  await expect.poll(() => getText(page).innerText()).toContain('Half a sentence');
  expect(await page.getByLabel('Subject').inputValue()).toBe('Too early');
  // The name is matched as a part of the label, so more than one button can fit. Without `first()`
  // Playwright would refuse an ambiguous locator.
  await page.getByRole('button', { name: BOB }).first().waitFor();
  // Without this step the next check would prove nothing, because even a letter that was not
  // undone would not have arrived yet.
  await control('POST', '/time', { addMs: 71_000 });
  expect(await readFolder('bob', 'inbox')).not.toContain('Too early');
});

test('a closed letter is in Drafts and can be continued there', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await page.getByLabel('Subject').fill('An hour of writing');
  await write(page, 'Chapter one');
  await press(page, 'Close');
  await expect.poll(() => readFolder('alice', 'drafts')).toContain('An hour of writing');

  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('An hour of writing'));
  await expect.poll(() => getText(page).innerText()).toContain('Chapter one');
  await write(page, ' and two');
  await press(page, 'Close');
  // Counts the drafts with exactly this subject. Going on with a draft has to change that draft,
  // and a copy saved beside it would make two.
  await expect
    .poll(async () =>
      (await readFolder('alice', 'drafts')).filter((subject) => subject === 'An hour of writing'),
    )
    .toHaveLength(1);
});

test('the back button saves the last words of a long letter', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await page.getByLabel('Subject').fill('A long one');
  await write(page, 'Dear Bob,');
  // Puts in 100,000 characters (10,000 times 10) as one input without key events. Typing them one
  // by one would take far too long.
  await page.keyboard.insertText(' and so on'.repeat(10_000));
  // The list is read only to find the id, and the text comes from the letter itself. Taking `id`
  // from a missing entry throws as long as no draft has this subject.
  const readDraft = async () => {
    const client = await service.signedIn('alice');
    const drafts = '/v1/mailboxes/alice-drafts/messages';
    const { results } = (await client.get(drafts)).body;
    const { id } = results.find(({ subject }: Letter) => subject === 'A long one');
    return (await client.get(`${drafts}/${id}`)).body.html.join('');
  };
  // The ending is typed only after the long text has been stored, so it is a change that comes on
  // top of a finished save.
  await expect.poll(readDraft).toContain('and so on');
  await page.keyboard.type(' The end.');
  // Goes back right after the last key, when the ending may not have been saved yet. That is the
  // moment in which words could get lost.
  await page.evaluate(() => window.vorlixDevice?.pressBack());
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  await expect.poll(readDraft).toContain('The end.');
});

test('recipients are found and corrected by keyboard, and a completely typed address counts', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  // Without `exact`, "To" would fit every label that contains these letters in upper or lower
  // case.
  await page.getByRole('button', { name: 'To', exact: true }).focus();
  await page.keyboard.press('Enter');
  const field = page.getByRole('textbox', { name: 'To', exact: true });
  // `keyboard.type` sends its keys to whatever has the focus, so the field must have it before the
  // first letter is typed.
  await expect.poll(() => field.evaluate((input) => input === document.activeElement)).toBe(true);
  await page.keyboard.type('dana');
  await page.getByRole('button', { name: 'Dana Fox, dana@foxmail.example' }).waitFor();
  // No mouse is used from here to the choice: Enter on what the second Tab reaches has to pick
  // Dana Fox.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  // The exact name tells the chosen recipient from the suggestion, whose label also contains the
  // address.
  await page.getByRole('button', { name: 'Dana Fox', exact: true }).waitFor();
  // Nothing puts the focus back by hand, so picking a suggestion must return it to the field. The
  // spaces end the first two entries, but nothing ends Bob's address. It still has to count when
  // Send is pressed.
  await page.keyboard.type(`nobody nobodi ${BOB}`);
  await page.getByRole('button', { name: 'nobody, check this address' }).waitFor();
  await press(page, 'Send');
  await page.getByText('Invalid email addresses detected. Please check and correct.').waitFor();
  // The point is measured before the tap, because the button is gone afterwards and the same point
  // has to be examined again.
  const finger = await findMiddle(page.getByRole('button', { name: 'Remove nobody' }));
  await page.touchscreen.tap(finger.x, finger.y);
  // The second tap of a double tap would hit no other button, so it removes no second recipient.
  expect(await readTarget(page, finger)).toBe('');
  await press(page, 'Remove nobodi');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  const alice = await service.signedIn('alice');
  const { results } = (await alice.get('/v1/mailboxes/alice-sent/messages')).body;
  // Compares the order too: Dana was picked first and Bob typed last. Both wrong entries must be
  // missing.
  expect(results[0].to.map(({ address }: { address: string }) => address)).toEqual([
    'dana@foxmail.example',
    BOB,
  ]);
});

test('people pasted from a spreadsheet keep their names, and its other cells are dropped', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await press(page, 'To');
  // Rows end with a line break and cells with a tab. The heading and Cleo's row hold no address,
  // so they must give no recipient. The comma in "Berg, Anna" belongs to the name and must not
  // split it in two.
  await paste(page.getByRole('textbox', { name: 'To', exact: true }), {
    'text/plain': `Name\tEmail\r\nBob Stone\t${BOB}\r\nBerg, Anna\tanna@berg.example\r\nCleo Marsh\t\r\n`,
  });
  await page.getByRole('button', { name: 'Berg, Anna', exact: true }).waitFor();
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  const alice = await service.signedIn('alice');
  const { results } = (await alice.get('/v1/mailboxes/alice-sent/messages')).body;
  expect(results[0].to).toEqual([
    { name: 'Bob Stone', address: BOB },
    { name: 'Berg, Anna', address: 'anna@berg.example' },
  ]);
});

test('only the visible ones of a thousand suggested recipients are drawn', async () => {
  const results = Array.from({ length: 1000 }, (_, place) => ({
    name: `Person ${place}`,
    address: `p${place}@x.example`,
  }));
  // Set before anything is typed, so that the first search already gets all the people from
  // `Person 0` to `Person 999`.
  await control('POST', '/rules', { path: 'contacts/suggestions', status: 200, body: { results } });
  const page = await signIn('alice');
  await openComposer(page);
  await press(page, 'To');
  await page.keyboard.type('p');
  const people = page.getByRole('button', { name: /^Person \d+, p/ });
  await people.first().waitFor();
  // With a thousand results at hand, fewer than 100 buttons in the page show that rows out of
  // sight are not built.
  expect(await people.count()).toBeLessThan(100);
  // The wheel turns whatever lies under the mouse, so the mouse has to be over the list first. The
  // distance is generous, since scrolling stops at the end of the list.
  await people.first().hover();
  await page.mouse.wheel(0, 100_000);
  await page.getByRole('button', { name: 'Person 999, p999@x.example' }).click();
  await page.getByRole('button', { name: 'Remove Person 999' }).waitFor();
});

test('a recipient without a key gets the letter after the user chooses standard encryption', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await addRecipient(page, 'dana@foxmail.example');
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Vorlix encryption' }).click();
  await page.getByLabel('Password', { exact: true }).fill('Vorlix#2024');
  await press(page, 'Enable Secure Mode');
  // The sheet has to be gone before Send is pressed, or it could still cover the button.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Send');
  // The first Send must stop here and mark the recipient. Only the change to standard encryption
  // lets the second one through.
  await page.getByRole('button', { name: 'dana@foxmail.example, check this address' }).waitFor();
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Standard encryption' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
});

test('a recipient without a key is marked among many, and the next Send asks for the key again', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await press(page, 'To');
  // Two recipients in one entry, divided by a semicolon. The second has the form of a name with
  // the address in angle brackets, and is shown as "Mia".
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(`${BOB}; Mia <mia@acme.example>`);
  await page.getByRole('button', { name: 'Remove Mia' }).waitFor();
  await press(page, 'Close To');
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Vorlix encryption' }).click();
  await page.getByLabel('Password', { exact: true }).fill('Vorlix#2024');
  await press(page, 'Enable Secure Mode');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Only the first request for Mia's key gets a 404. The second Send succeeds only if the app asks
  // again. If it remembered the failure, "Message sent" would not appear.
  await control('POST', '/rules', { path: 'public-key.*mia', status: 404, times: 1 });
  await press(page, 'Send');
  await page.getByRole('button', { name: 'Mia, check this address' }).waitFor();
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
});

test('an answer stays unchanged while a shortcut and a shared file open new letters', async () => {
  const page = await signIn('alice');
  await page.getByText('Re: Dinner on Friday').first().click();
  await press(page, /^Reply/);
  // More than one frame can have this title, so the last one is taken. The locator is resolved
  // anew at each use: while other letters lie on top it could mean one of those, so it is read
  // again only after they are closed.
  const text = page
    .locator('iframe[title="Message"]')
    .last()
    .contentFrame()
    .locator('[contenteditable="true"]');
  await expect.poll(() => text.innerText()).toContain('Best regards');
  // Taking the signature out leaves a trace in the answer. If the answer were built anew later,
  // "Best regards" would be back.
  await press(page, 'Signature');
  await page.getByRole('menuitem', { name: 'No signature' }).click();
  await expect.poll(() => text.innerText()).not.toContain('Best regards');
  // Both events come in one step, with no wait between them, so the second arrives while the first
  // may still be opening its letter.
  await page.evaluate(() => {
    window.vorlixDevice?.openLink('vorlixmail://quick-action/compose');
    window.vorlixDevice?.shareFiles([{ uri: 'data:text/plain;base64,aGVsbG8=', fileName: 'a.txt' }]);
  });
  // The shortcut and the shared file each open a new letter above the answer.
  const pill = page.getByRole('button', { name: 'Attachments, 1' });
  await pill.waitFor();
  // This closes the letter with the file, as its pill disappears. The heading then belongs to the
  // letter of the shortcut, and after the second Close the answer to Dana Fox is on the screen
  // again.
  await press(page, 'Close');
  await pill.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'New message' }).waitFor();
  await press(page, 'Close');
  await page.getByRole('button', { name: 'To, Dana Fox' }).waitFor();
  await expect.poll(() => text.innerText()).not.toContain('Best regards');
});

test('a letter that is sent late doesn’t close another one', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await addRecipient(page, BOB);
  await page.getByLabel('Subject').fill('On its way');
  // The draft has to exist before the rule is set. The pattern ends with a slash, so it fits
  // requests for a single draft and not the one for the list.
  await expect.poll(() => readFolder('alice', 'drafts')).toContain('On its way');
  const { id } = await control<{ id: number }>('POST', '/rules', {
    path: 'alice-drafts/messages/',
    hold: true,
  });
  await press(page, 'Send');
  // Sending waits for the held request, and in the meantime the shared file opens another letter.
  await page.evaluate(() =>
    window.vorlixDevice?.shareFiles([{ uri: 'data:text/plain;base64,aGVsbG8=', fileName: 'a.txt' }]),
  );
  await page.getByRole('button', { name: 'Attachments, 1' }).waitFor();
  await control('DELETE', `/rules/${id}`);
  await page.getByText('Sending message...').waitFor();
  // Looks for the same pill again, now that sending has gone on. If the late letter closed
  // whatever is on top, the pill would vanish here.
  await page.getByRole('button', { name: 'Attachments, 1' }).waitFor();
  await page.getByRole('button', { name: 'Close', exact: true }).last().click();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});

test('a letter keeps its signature when another account takes the screen', async () => {
  // Bob signs in first and Alice is added after him, so the page knows both accounts and has
  // Alice's on the screen when the letter is begun.
  const page = await signIn('bob');
  await press(page, 'Profile');
  await press(page, 'Add new account');
  await page.getByText('Another account').click();
  await enterCredentials(page, 'alice');
  await page.getByText('Key handover').waitFor();
  await openComposer(page);
  await page.getByLabel('Subject').fill('By Alice');
  await expect.poll(() => getText(page).innerText()).toContain('Best regards');
  // The message is for Bob while Alice is writing. Type, mailbox and id together form the key
  // under which the notification is pressed below: `email:bob-inbox:20`.
  const data = { type: 'email', mailbox: 'bob-inbox', id: '20', userId: 'u_bob', sender: 'Ann', body: 'Hi' };
  await page.evaluate((message) => {
    window.vorlixDevice?.setPush({ token: 'token-1' });
    window.vorlixDevice?.deliverPush({ data: message });
  }, data);
  await expect.poll(() => page.evaluate(() => window.vorlixDevice?.notifications.length)).toBe(1);
  await page.evaluate(() => window.vorlixDevice?.pressNotification('email:bob-inbox:20'));
  await page.getByRole('heading', { name: 'News of week 20' }).waitFor();
  const alice = await service.signedIn('alice');
  // No text was typed, so the intro consists of the signature alone. It must be Alice's and lie in
  // her drafts, although Bob's account has the screen by now.
  await expect
    .poll(async () => (await alice.get('/v1/mailboxes/alice-drafts/messages')).body.results[0])
    .toMatchObject({ subject: 'By Alice', intro: 'Best regards, Alice' });
});

/** Kills the page after the device has stored what it has so far. */
async function kill(page: Page): Promise<void> {
  // The frame of the editor reports the last typed character first.
  await page.evaluate(
    () => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(drawn)))),
  );
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  // Loading anew drops all that the page has in memory. What a test finds afterwards was stored on
  // the device or comes from the service.
  await page.reload();
}

test('a letter written without a network is in Drafts once, also after the page was killed', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  // Set only now, because signing in needs the service. From here on no request that begins with
  // `/v1/` gets through, so the letter can exist on the device only.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '^/v1/', drop: true });
  await addRecipient(page, BOB);
  await page.getByLabel('Subject').fill('On the train');
  await write(page, 'Nobody shall lose this');
  await kill(page);
  expect(await countKept(page)).toBe(1);
  // The kept letter is there, but its text must not be readable in the storage.
  expect(JSON.stringify(await readKept(page))).not.toContain('Nobody shall lose this');
  await page.getByRole('button', { name: 'Compose', exact: true }).waitFor();
  await control('DELETE', `/rules/${id}`);
  // Nothing in the test starts the upload, so the longer limit leaves room for the app's own next
  // try.
  await expect.poll(() => readFolder('alice', 'drafts'), { timeout: 40_000 }).toContain('On the train');
  await expect.poll(() => countKept(page)).toBe(0);
  // Counted only after nothing is kept any more, because an upload still to come could add a
  // second draft unnoticed.
  expect((await readFolder('alice', 'drafts')).filter((subject) => subject === 'On the train')).toHaveLength(
    1,
  );
});

test('a letter goes on with the same draft after the page was killed', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  // With `after`, the service does its work first and the rule concerns only the answer. The first
  // save is therefore stored while the page is told 503.
  const save = { path: 'drafts/submit', after: true };
  await control('POST', '/rules', { ...save, status: 503, times: 1 });
  await page.getByLabel('Subject').fill('Roses');
  await write(page, 'Red ones');
  await expect.poll(() => readFolder('alice', 'drafts')).toContain('Roses');
  // The second save is stored too, but its answer is held back until the page has been killed. So
  // the page has not had one good answer to a save, and must still find its way to the same draft.
  const { id } = await control<{ id: string }>('POST', '/rules', { ...save, hold: true });
  await write(page, ', and white');
  const saves = async () => (await getRequests()).filter(({ path }) => path.endsWith('drafts/submit')).length;
  // Waits until the second save has reached the service. Killing the page earlier would test a
  // letter that was saved once.
  await expect.poll(saves, { timeout: 20_000 }).toBe(2);
  await kill(page);
  await control('DELETE', `/rules/${id}`);
  await page.getByRole('button', { name: 'Compose', exact: true }).waitFor();
  await expect.poll(() => countKept(page), { timeout: 40_000 }).toBe(0);
  expect((await readFolder('alice', 'drafts')).filter((subject) => subject === 'Roses')).toHaveLength(1);
});

test('a draft has the last text after the page was killed', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await page.getByLabel('Subject').fill('Garden plan');
  await write(page, 'Point one');
  await expect.poll(() => readFolder('alice', 'drafts')).toContain('Garden plan');
  // The service has "Point one" by now. What follows can be stored only on the device, so the two
  // versions differ when the page is killed.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '^/v1/', drop: true });
  await write(page, ', point two');
  await kill(page);
  // The rule still drops all requests.
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('Garden plan').first());
  // The service can't have the second part yet, so it must come from the device. The `s` flag lets
  // the dot cross a line break between the two parts.
  await expect.poll(() => getText(page).innerText()).toMatch(/Point one.*point two/s);
  await press(page, 'Close');
  await control('DELETE', `/rules/${id}`);
  await expect.poll(() => countKept(page), { timeout: 40_000 }).toBe(0);
  const client = await service.signedIn('alice');
  const { body } = await client.get('/v1/mailboxes/alice-drafts/messages');
  const drafts = body.results.filter(({ subject }: Letter) => subject === 'Garden plan');
  // Comparing with a list of one entry checks two things at once: there is no second draft, and
  // the one there has both parts.
  expect(drafts).toEqual([
    expect.objectContaining({ intro: expect.stringMatching(/Point one.*point two/s) }),
  ]);
});

test('a letter is encrypted with a password for its recipient', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await addRecipient(page, BOB);
  await page.getByLabel('Subject').fill('The code');
  await write(page, '4711');
  await encryptByPassword(page, 'Sunflower 7');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  await control('POST', '/time', { addMs: 71_000 });
  await expect.poll(() => readFolder('bob', 'inbox')).toContain('The code');
  // Looks through all recorded requests, the one that sends the letter included. The password must
  // not be in any of them as it was typed.
  const sent = JSON.stringify(await control('GET', '/requests'));
  expect(sent).not.toContain('Sunflower 7');
});

test('secure mode asks for the account password once, and a wrong one opens nothing', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Vorlix encryption' }).click();
  const field = page.getByLabel('Password', { exact: true });
  await field.fill('wrong');
  await press(page, 'Enable Secure Mode');
  // The sheet has to stay open after the wrong password, because the same field is filled again
  // right away.
  await page.getByText('The password is incorrect. Please try again.').waitFor();
  await field.fill('Vorlix#2024');
  await press(page, 'Enable Secure Mode');
  await page.getByText('Secure mode is enabled').waitFor();
  await page.getByRole('button', { name: 'Encrypt: Vorlix encryption' }).waitFor();
});

test('a password counts once it is set, and can be corrected', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  const openSheet = async () => {
    await press(page, /^Encrypt:/);
    await page.getByRole('radio', { name: 'Encrypt by password' }).click();
  };
  await openSheet();
  // The spaces at both ends are there on purpose: the way to the date and back must neither lose
  // nor trim what stands in the field.
  await page.getByLabel('Create password').fill(' Sunflower 7 ');
  await press(page, /^Expiration date/);
  await press(page, 'Set date');
  await expect.poll(() => page.getByLabel('Create password').inputValue()).toBe(' Sunflower 7 ');
  await press(page, 'Cancel');
  await page.getByRole('button', { name: 'Encrypt: Standard encryption' }).waitFor();

  // The first round sets a password and the second replaces it. Its last space is dropped when it
  // is set, so "Sunflower 8 " comes back as "Sunflower 8".
  for (const password of ['Sunflower 7', 'Sunflower 8 ']) {
    await openSheet();
    await page.getByLabel('Create password').fill(password);
    await press(page, 'Set encryption');
    await page.getByRole('button', { name: 'Encrypt: Encrypt by password' }).waitFor();
  }
  await openSheet();
  expect(await page.getByLabel('Create password').inputValue()).toBe('Sunflower 8');
});

test('the time at which a password expires is shown in the zone where the phone is', async () => {
  const page = await signIn('alice');
  const travel = await prepareJourney(page);
  await travel('Europe/Berlin');
  await openComposer(page);
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Encrypt by password' }).click();
  await page.getByRole('button', { name: /^Expiration date,.* at 10:00$/ }).waitFor();
  // The sheet stays open during the journey, so its label has to follow. Berlin is one hour ahead
  // of Abidjan in winter and two in summer, so 10:00 becomes 09:00 or 08:00, and the test holds
  // all year.
  await travel('Africa/Abidjan');
  await page.getByRole('button', { name: /^Expiration date,.* at 0[89]:00$/ }).waitFor();
});

test('the line being typed stays visible on a low screen and under floating controls', async () => {
  const page = await signIn('alice', { viewport: { width: 392, height: 450 } });
  await openComposer(page);
  await press(page, 'Attach');
  // The wait starts before the click and is awaited after it, or the event could pass before
  // anyone listens.
  const picker = page.waitForEvent('filechooser');
  await page.getByText('Choose files').click();
  await (await picker).setFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('4711') });
  const pill = page.getByRole('button', { name: 'Attachments, 1' });
  await pill.waitFor();
  await getText(page).click();
  for (let line = 1; line <= 15; line++) {
    await page.keyboard.type(`Line ${line}`);
    await page.keyboard.press('Enter');
  }
  await page.keyboard.type('The last one');
  const measure = async () => {
    const [line, files, head] = await Promise.all(
      [getText(page).getByText('The last one'), pill, page.getByText('New message')].map((thing) =>
        thing.boundingBox(),
      ),
    );
    // The whole line has to lie between the lower edge of the title and the upper edge of the
    // pill. Being inside the window isn't enough, as both would cover it.
    return line!.y > head!.y + head!.height && line!.y + line!.height < files!.y;
  };
  await expect.poll(measure).toBe(true);
});

test('the hidden fields above a long text show again when the keyboard moves the focus there', async () => {
  const page = await signIn('alice', { viewport: { width: 392, height: 450 } });
  await openComposer(page);
  await write(page, 'At noon');
  const encryption = page.getByRole('button', { name: 'Encrypt: Standard encryption' });
  // Typing has taken the fields above the text out of the page, so there is nothing to click.
  // Shift+Tab has to bring them back.
  await expect.poll(() => encryption.count()).toBe(0);
  await page.keyboard.press('Shift+Tab');
  await encryption.press('Enter');
  await page.getByRole('radio', { name: 'Encrypt by password' }).waitFor();
});

test('a phone held sideways has room for a letter’s text', async () => {
  const page = await signIn('alice', { viewport: { width: 740, height: 336 } });
  await openComposer(page);
  const paper = await page.locator('iframe[title="Message"]').boundingBox();
  // The room is the window's height less the top of the frame: a frame that begins at 200 leaves
  // 136 and passes, one at 240 leaves 96 and fails.
  expect(336 - paper!.y).toBeGreaterThan(100);
  await page.getByRole('button', { name: /^Encrypt:/ }).click();
  await page.getByRole('radio', { name: 'Encrypt by password' }).waitFor();
});

/*
 * Drives the folder screens in a browser page and compares what they show with the service's own
 * state and request log. A test signs in, usually enters the list of folders through openFolders,
 * and then acts either on the page or through a second client that stands for another device.
 * Rules posted through control make the service hold or refuse chosen requests; deleting a held
 * rule lets the answer through, so the moment of that call matters. Results that arrive later are
 * polled, while a plain expect is used where an earlier wait has already settled the state.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';
import { findPlace, swipe } from './touch';

interface Folder {
  id: string;
  path: string;
  total: number;
  uids: number[];
}

/**
 * Takes the service's user id, such as u_alice, and not the login alice that signIn takes.
 */
const getFolders = async (user: string) =>
  (await control<{ folders: Folder[] }>('GET', `/state?user=${user}`)).folders;

/**
 * The pattern needs an unread count, as in "Inbox, 1 unread", so this works only while the inbox
 * is the open folder and holds unread mail. The final wait lets callers use the list at once.
 */
async function openFolders(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^Inbox, \d+ unread/ }).click();
  await page.getByRole('button', { name: 'Reorganize folders' }).waitFor();
}

/**
 * Gives the names in document order, with the unread count joined to the name: an inbox with one
 * unread message reads "Inbox1". It doesn't wait for tabs to appear, so callers poll it.
 */
const tabs = (page: Page) => page.getByRole('tab').evaluateAll((all) => all.map((tab) => tab.textContent));

test('a filter shows only unread mail, or that of one address', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  await page.getByRole('checkbox', { name: 'Unread' }).click();
  await page.getByRole('button', { name: 'Apply filters' }).click();
  await page.getByRole('button', { name: 'Filtered' }).waitFor();
  // Reads the queries of the list requests logged so far. The checks below compare a whole query,
  // so a request that carried a further parameter would not count as a match.
  const getLists = async () =>
    (await getRequests()).filter(({ path }) => path.endsWith('/messages')).map(({ query }) => query);
  await expect.poll(getLists).toContainEqual({ seen: 'false' });

  await page.getByRole('button', { name: 'Filtered' }).click();
  const unread = page.getByRole('checkbox', { name: 'Unread' });
  expect(await unread.isChecked()).toBe(true);
  // Without this click the next request would carry seen as well as address, and the last check,
  // which expects address alone, would fail.
  await unread.click();
  await page.getByRole('radio', { name: /sales@/ }).click();
  expect(await page.getByRole('radio').count()).toBe(4);
  await page.getByRole('button', { name: 'Apply filters' }).click();
  await expect.poll(getLists).toContainEqual({ address: expect.any(String) });
});

test('a folder is created, renamed and deleted, and its mail moves to another one', async () => {
  const page = await signIn('alice');
  await openFolders(page);
  await page.getByRole('button', { name: 'Create a new folder' }).click();
  // This name is refused and the form stays open, so the next fill replaces the text in the same
  // field.
  await page.getByRole('textbox', { name: 'Folder name' }).fill('Sent mail');
  await page.getByRole('button', { name: 'Save folder' }).click();
  await page.getByText('This folder already exists').waitFor();
  // The service's folder for unwanted mail is called "Junk", so this name is free.
  await page.getByRole('textbox', { name: 'Folder name' }).fill('Spam');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Change Spam' }).click();

  await page.getByRole('menuitem', { name: 'Rename folder' }).click();
  // The old name is selected, so that typing replaces it.
  await expect.poll(() => page.evaluate(() => String(document.getSelection()))).toBe('Spam');
  // Keys go to whatever has the focus, whereas fill would empty the field by itself. Only typing
  // shows that the old name is both focused and selected.
  await page.keyboard.type('Post');
  await page.getByRole('button', { name: 'Save folder name' }).click();
  await page.getByText('Folder renamed successfully').waitFor();

  // Read before the deletion, because afterwards the service no longer lists the folder and the
  // number of its messages would be lost.
  const receipts = (await getFolders('u_alice')).find(({ path }) => path === 'Receipts')!;
  // An empty folder would make the last comparison of the test a mere 0 against 0.
  expect(receipts.uids.length).toBeGreaterThan(0);
  await page.getByRole('button', { name: 'Change Receipts' }).click();
  await page.getByRole('menuitem', { name: 'Delete folder' }).click();
  await page.getByRole('button', { name: 'Move emails to...' }).click();
  // The search is limited to the dialog, because the list behind it has a folder named Post too.
  await page.getByRole('dialog', { name: 'Move to' }).getByRole('button', { name: 'Post' }).click();
  await page.getByRole('button', { name: 'Delete folder' }).click();
  await page.getByText('Folder is deleted successfully').waitFor();
  const folders = await getFolders('u_alice');
  expect(folders.map(({ path }) => path)).not.toContain('Receipts');
  // Compares the number of messages and not their uids. If Post were missing, the value would be
  // undefined and the check would fail as well.
  expect(folders.find(({ path }) => path === 'Post')?.uids).toHaveLength(receipts.uids.length);
});

test('a second folder can be deleted before the service has answered for the first', async () => {
  const alice = await service.signedIn('alice');
  const names = ['Bikes', 'Boats'];
  // The folders are made before the page signs in, so they are in the list from the start. They
  // hold no mail, and the menu entry then deletes them without asking where mail should go.
  for (const path of names) await alice.post('/v1/mailboxes', { path });
  const page = await signIn('alice');
  await openFolders(page);
  // Holds the answers to deletions, so that the first is still open when the loop asks for the
  // second.
  const { id } = await control<{ id: string }>('POST', '/rules', { method: 'DELETE', hold: true });
  for (const name of names) {
    await page.getByRole('button', { name: `Change ${name}` }).click();
    await page.getByRole('menuitem', { name: 'Delete folder' }).click();
    // The menu of one folder has to be gone before the next button is clicked, or the closing menu
    // could take the click.
    await page.getByRole('menuitem').first().waitFor({ state: 'detached' });
  }
  await control('DELETE', `/rules/${id}`);
  const listNames = async () => (await getFolders('u_alice')).map(({ path }) => path);
  // Polls for the folder that was deleted second. Once it is gone, the first must be gone too,
  // which is why the next line looks just once.
  await expect.poll(listNames).not.toContain('Boats');
  expect(await listNames()).not.toContain('Bikes');
});

test('a folder whose name could not be changed says so also after its form was closed', async () => {
  const page = await signIn('alice');
  await openFolders(page);
  // The rule does two things: it keeps the request open, and once released it answers with 400.
  // The failure can thus be timed to come after the form has closed.
  const rule = { method: 'PATCH', path: '^/v1/mailboxes/', hold: true, status: 400, body: { error: 'No' } };
  const { id } = await control<{ id: string }>('POST', '/rules', rule);
  await page.getByRole('button', { name: 'Change Receipts' }).click();
  await page.getByRole('menuitem', { name: 'Rename folder' }).click();
  await page.getByRole('textbox', { name: 'Folder name' }).fill('Bills');
  await page.getByRole('button', { name: 'Save folder name' }).click();
  await page.getByRole('button', { name: 'Cancel folder rename' }).click();
  await page.getByRole('textbox', { name: 'Folder name' }).waitFor({ state: 'detached' });
  // Must come after the wait for the field to disappear. Released earlier, the error could arrive
  // while the form is still open, and the test would show nothing about a closed one.
  await control('DELETE', `/rules/${id}`);
  await page.getByText('Failed to rename folder. Please try again.').waitFor();
});

test('the form for a new name follows the folder that another device renames and deletes', async () => {
  const page = await signIn('alice');
  const elsewhere = await service.signedIn('alice');
  await openFolders(page);
  await page.getByRole('button', { name: 'Change Receipts' }).click();
  await page.getByRole('menuitem', { name: 'Rename folder' }).click();
  const field = page.getByRole('textbox', { name: 'Folder name' });
  await field.waitFor();
  // The id alice-receipts stays the same when the path changes, so the deletion below can address
  // the renamed folder with it.
  await elsewhere.send('PATCH', '/v1/mailboxes/alice-receipts', { body: { path: 'Bills' } });
  await expect.poll(() => field.inputValue()).toBe('Bills');
  // The mail of the folder goes to the inbox. With the folder gone, the form has nothing left to
  // rename and must disappear.
  await elsewhere.send('DELETE', '/v1/mailboxes/alice-receipts?moveTo=alice-inbox');
  await field.waitFor({ state: 'detached' });
});

test('a finger that sweeps across the page does not leave it', async () => {
  const page = await signIn('alice');
  await openFolders(page);
  // The finger starts 20 pixels from the left edge and moves right to 360. Had this led back to
  // the mail, the button clicked next would no longer be there.
  await swipe(page, { x: 20, y: 400 }, { x: 360 });
  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  await page.getByRole('button', { name: 'Finish reordering' }).waitFor();
});

test('folders stay in the order into which they were put', async () => {
  const page = await signIn('bob');
  await openFolders(page);
  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  const handle = page.getByRole('slider', { name: 'Move Junk' });
  const { x, y } = await findPlace(handle);
  // Puts the finger 20 pixels inside the handle instead of on its corner.
  const grip = { x: x + 20, y: y + 20 };
  // Two rows of 48 pixels make 96 pixels upwards, which takes Junk from position 4 to position 2.
  await swipe(page, grip, { y: grip.y - 2 * 48 });
  await expect.poll(() => handle.getAttribute('aria-valuetext')).toBe('Position 2 of 25');
  // One step by keyboard puts Project 01 before Trash, so the order to be saved contains a move by
  // finger and one by key.
  await page.getByRole('slider', { name: 'Move Project 01' }).press('ArrowUp');

  // Leaving the page saves the order too.
  await page.getByRole('button', { name: 'Back' }).click();
  const wished = ['Inbox1', 'Junk', 'Sent', 'Drafts', 'Project 01', 'Trash', 'Project 02'];
  // Compares the first seven of 25 folders, which include both moved ones.
  await expect.poll(async () => (await tabs(page)).slice(0, 7)).toEqual(wished);
  const getSaved = async () =>
    (await getRequests()).filter(({ method, path }) => method === 'PATCH' && path === '/v1/users/profile');
  // An array here must match in length too: both moves together lead to exactly one saved request,
  // and it succeeded.
  await expect.poll(getSaved).toMatchObject([{ status: 200 }]);
  // After a restart the order is right before the service answers.
  await control('POST', '/rules', { path: '^/(v1|identity)', hold: true });
  await page.reload();
  await expect.poll(async () => (await tabs(page)).slice(0, 7)).toEqual(wished);
});

test('an order that the service refuses is taken back', async () => {
  const page = await signIn('bob');
  await openFolders(page);
  await control('POST', '/rules', { method: 'PATCH', path: '/users/profile', status: 500 });
  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  // The locator looks the handle up anew at each use, so it still works after the reordering has
  // been finished and started again.
  const junk = page.getByRole('slider', { name: 'Move Junk' });
  await junk.press('ArrowUp');
  await expect.poll(() => junk.getAttribute('aria-valuetext')).toBe('Position 3 of 25');
  await page.getByRole('button', { name: 'Finish reordering' }).click();
  // Started again because the handles tell the position. Junk went from 4 to 3, and after the
  // refusal it must be at 4 again.
  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  await expect.poll(() => junk.getAttribute('aria-valuetext')).toBe('Position 4 of 25');
});

test('folders follow the order that another device gives them, and keep the one being made here', async () => {
  const page = await signIn('alice');
  await openFolders(page);
  // Sorts the buttons by their top edge, so the result is the order seen on the screen even where
  // the document has another one. The label "Change Travel" is cut after its first seven
  // characters and gives "Travel".
  const getNames = () =>
    page
      .getByRole('button', { name: /^Change / })
      .evaluateAll((buttons) =>
        buttons
          .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
          .map((button) => button.getAttribute('aria-label')?.slice('Change '.length)),
      );
  await expect.poll(getNames).toEqual(['Receipts', 'Travel', 'Later']);
  const elsewhere = await service.signedIn('alice');
  const order = ['later', 'receipts', 'travel'];
  // The place in the list becomes the index: alice-later gets 0, alice-receipts 1 and alice-travel
  // 2.
  const mailboxPositions = order.map((name, index) => ({ id: `alice-${name}`, index }));
  await elsewhere.send('PATCH', '/v1/users/profile', { body: { mailboxPositions } });
  await expect.poll(getNames).toEqual(['Later', 'Receipts', 'Travel']);

  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  await page.getByRole('slider', { name: 'Move Travel' }).press('ArrowUp');
  // The new folder arrives while the order is being changed here. It must neither undo the move of
  // Travel nor be lost.
  await elsewhere.post('/v1/mailboxes', { path: 'Letters' });
  await page.getByRole('slider', { name: 'Move Letters' }).waitFor();
  // From Later, Receipts, Travel the key press makes Later, Travel, Receipts, and the new folder
  // joins at the end.
  const wished = ['Later', 'Travel', 'Receipts', 'Letters'];
  await page.getByRole('button', { name: 'Finish reordering' }).click();
  await expect.poll(getNames).toEqual(wished);
  await page.getByRole('button', { name: 'Back' }).click();
  // The tabs also contain folders that have no Change button, such as the inbox, so the last four
  // are compared.
  await expect.poll(async () => (await tabs(page)).slice(-4)).toEqual(wished);
});

test('new mail doesn’t scroll the folders above the mail back', async () => {
  const page = await signIn('bob');
  const strip = page.getByRole('tablist');
  const getOffset = () => strip.evaluate((list) => list.scrollLeft);
  // Selects a tab away from the end. If new mail brought the selected tab back into view, the
  // offset measured below would change.
  await page.getByRole('tab', { name: 'Project 05' }).click();
  await page.getByRole('tab', { name: 'Project 05', selected: true }).waitFor();
  await strip.hover();
  // The largest possible scroll offset: the width of the content less the visible width.
  const end = await strip.evaluate((list) => list.scrollWidth - list.clientWidth);
  // Turns the wheel again at each poll. The wheel acts where the mouse is, so the strip must be
  // hovered first.
  const scrollToEnd = async () => {
    await page.mouse.wheel(end, 0);
    return getOffset();
  };
  // A precision of -1 accepts a difference below 5 pixels. The offset actually reached is then
  // read and compared exactly.
  await expect.poll(scrollToEnd).toBeCloseTo(end, -1);
  const offset = await getOffset();
  const from = { name: 'Zoe', address: 'zoe@example.com' };
  await control('POST', '/messages', { to: 'bob', from, subject: 'Win!', folder: 'bob-junk' });
  // The unread count shows that the strip has taken in the new message; checked earlier, the
  // offset would prove nothing.
  await page.getByRole('tab', { name: /^Junk, \d+ unread/ }).waitFor();
  expect(await getOffset()).toBe(offset);
});

test('the last of a hundred folders can be reached above the mail and in the list of folders', async () => {
  const client = await service.signedIn('alice');
  for (let folder = 1; folder <= 100; folder++) {
    await client.post('/v1/mailboxes', { path: `Folder ${folder}` });
  }
  const page = await signIn('alice');
  const strip = page.getByRole('tablist');
  const last = page.getByRole('tab', { name: 'Folder 100' });
  // True if the whole width of the tab lies inside the window; its height on the page isn't
  // considered.
  const isInSight = () =>
    last.evaluate((tab) => {
      const { left, right } = tab.getBoundingClientRect();
      return left >= 0 && right <= innerWidth;
    });
  await page.getByRole('tab', { name: 'Inbox' }).waitFor();
  await strip.hover();
  await expect
    .poll(async () => {
      await page.mouse.wheel(1000, 0);
      // The count comes first because evaluate would wait for a tab that doesn't exist yet, and
      // the wheel would stop turning meanwhile.
      return (await last.count()) > 0 && (await isInSight());
    })
    .toBe(true);
  await last.click();
  await page.getByRole('button', { name: 'Folder 100', exact: true }).waitFor();

  await page.reload();
  await openFolders(page);
  // The exact name is needed, since "Change Folder 100" contains the same words.
  await page.getByRole('button', { name: 'Folder 100', exact: true }).click();
  await page.getByRole('tab', { name: 'Folder 100', selected: true }).waitFor();
  // The wheel isn't used this time, so the strip has to bring the selected tab into view by
  // itself.
  await expect.poll(isInSight).toBe(true);
});

test('selected mail moves to a folder of the sheet', async () => {
  const page = await signIn('bob');
  await page
    .getByRole('checkbox', { name: /Select message/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Move to' }).click();
  const sheet = page.getByRole('dialog', { name: 'Move to' });
  // The sheet doesn't offer these three folders. The anchors keep a longer name that contains one
  // of them from being counted.
  expect(await sheet.getByRole('button', { name: /^(Inbox|Sent|Drafts)$/ }).count()).toBe(0);
  await sheet.getByRole('button', { name: 'Project 03' }).click();
  await sheet.waitFor({ state: 'detached' });
  await page.getByText('Moved to Project 03').waitFor();
  await page.getByRole('button', { name: /News of week 20/ }).waitFor({ state: 'detached' });
});

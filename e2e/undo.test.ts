/*
 * These browser tests check what a user can still see and do around a deletion: where the focus
 * goes, what the toast covers, which requests go out on log-out, which account hears of a result,
 * and how a drag ends. Each test signs in on a fresh page and works through the accessible names
 * of the controls. Where timing matters, a test holds an answer at the service through `control`,
 * or acts as a second device through `service`, and then reads the outcome from the page or from
 * `getRequests`.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addAccount, loseAccount, openProfile, profile } from './accounts';
import { control, getRequests, service, signIn } from './app';
import { findPlace, putFinger, swipe, tapAfterPaging } from './touch';

/**
 * Returns while the toast is up, so callers can act while Undo is offered. The menu item is
 * pressed with Enter, not clicked, because the focus test below is about keyboard use.
 */
async function moveToTrash(page: Page, subject: string): Promise<void> {
  await page.getByText(subject, { exact: true }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Move message to trash' }).press('Enter');
  await page.getByText('Moved to Trash').waitFor();
}

async function openFolders(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^Inbox, \d+ unread/ }).click();
  await page.getByRole('button', { name: 'Reorganize folders' }).waitFor();
}

test('after Undo by keyboard the focus is in the list', async () => {
  const page = await signIn('alice');
  await moveToTrash(page, 'The week in pictures');
  // The same row must hold the focus twice: once the message has left the list, and again after
  // Undo has brought it back.
  const next = page.getByRole('button', { name: /Offers for you/ });
  const hasFocus = () => next.evaluate((element) => element === document.activeElement);
  await expect.poll(hasFocus).toBe(true);
  await page.getByRole('button', { name: 'Undo' }).press('Enter');
  await page.getByText('The week in pictures', { exact: true }).waitFor();
  await expect.poll(hasFocus).toBe(true);
});

test('the toast with Undo covers neither a menu nor the buttons of a sheet', async () => {
  const page = await signIn('alice', { viewport: { width: 360, height: 640 } });
  await moveToTrash(page, 'Your verification code');
  await openFolders(page);
  // A trial click makes Playwright check that the button is visible, stable and would receive the
  // click, without clicking. A toast lying over the button would let this step time out.
  await page.getByRole('button', { name: 'Create a new folder' }).click({ trial: true });
  await page.getByRole('button', { name: 'Change Later' }).click();
  await page.getByRole('menuitem', { name: 'Delete folder' }).click({ trial: true });
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Change Receipts' }).click();
  await page.getByRole('menuitem', { name: 'Delete folder' }).click();
  await page.getByRole('button', { name: 'Move emails to...' }).click();
  await page.getByRole('dialog', { name: 'Move to' }).getByRole('button', { name: 'Travel' }).click();
  await page.getByRole('button', { name: 'Delete folder' }).click({ trial: true });
  // The real click shows that Undo itself stayed reachable through all the open menus and sheets.
  await page.getByRole('button', { name: 'Undo' }).click();
  await page.getByText('Moved to Trash').waitFor({ state: 'detached' });
});

test('a deletion that could still be undone is done before its account logs out', async () => {
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /^Trash/ }).click();
  await tapAfterPaging(page, page.getByText('Last chance', { exact: true }));
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await page.getByRole('button', { name: 'Undo' }).waitFor();
  await openProfile(page, 'alice@vorlix.example');
  await profile(page).getByText('Log out', { exact: true }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Log Out' }).click();
  await page.getByLabel('Email address').waitFor();
  // `toEqual` also compares the order, so the deletion must be listed before the log-out. Both
  // need status 200, which shows that the deletion was still accepted.
  const getEndings = async () =>
    (await getRequests())
      .filter(({ method, path }) => method === 'DELETE' || path === '/v1/auth/logout')
      .map(({ path, status }) => [path, status]);
  await expect.poll(getEndings).toEqual([
    ['/v1/mailboxes/alice-trash/messages/504', 200],
    ['/v1/auth/logout', 200],
  ]);
});

test('the result of deleting a folder isn’t shown to another account', async () => {
  const page = await signIn('bob');
  await openProfile(page, 'bob@vorlix.example');
  await addAccount(page, 'alice');
  await openFolders(page);
  const path = '/mailboxes/alice-later';
  // The answer to this deletion is held back until the rules are removed below, so that the
  // account can be lost in between.
  await control('POST', '/rules', { method: 'DELETE', path, after: true, hold: true });
  await page.getByRole('button', { name: 'Change Later' }).click();
  await page.getByRole('menuitem', { name: 'Delete folder' }).click();
  // The request must have reached the service before Alice is signed out, or there would be no
  // late answer to test.
  await expect
    .poll(async () => (await getRequests()).some((request) => request.path.endsWith(path)))
    .toBe(true);
  await loseAccount(page, 'alice');
  await page.getByText('alice@vorlix.example was signed out').waitFor();
  // A toast may come and go between two looks at the page. The observer leaves a lasting mark in
  // the title instead.
  await page.evaluate(() => {
    const listen = () => {
      if (document.body.textContent.includes('Folder is deleted')) document.title = 'told';
    };
    new MutationObserver(listen).observe(document.body, { childList: true, subtree: true });
  });
  // The wait starts before the rules are removed, because an answer that came earlier would be
  // missed.
  const answer = page.waitForResponse((response) => response.url().endsWith(path));
  await control('DELETE', '/rules');
  await answer;
  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByLabel('Search text').waitFor();
  expect(await page.title()).not.toBe('told');
});

test('the list can still be scrolled after another device has deleted the folder being dragged', async () => {
  const page = await signIn('bob');
  await openFolders(page);
  await page.getByRole('button', { name: 'Reorganize folders' }).click();
  const { x, y } = await findPlace(page.getByRole('slider', { name: 'Move Project 03' }));
  const finger = await putFinger(page, { x: x + 20, y: y + 20 });
  // From y + 20 to y - 60 the finger moves 80 pixels up, and it stays down while the folder
  // disappears.
  await finger.moveTo({ y: y - 60 });
  const elsewhere = await service.signedIn('bob');
  await elsewhere.send('DELETE', '/v1/mailboxes/bob-project-03');
  await page.getByRole('slider', { name: 'Move Project 03' }).waitFor({ state: 'detached' });
  await finger.lift();
  const first = page.getByRole('slider', { name: 'Move Inbox' });
  // Measured after the finger is lifted and before the swipe. Swiping from 500 to 300 pushes the
  // content up, so a list that still scrolls gives a smaller y.
  const top = (await first.boundingBox())!.y;
  await swipe(page, { x: 150, y: 500 }, { y: 300 });
  await expect.poll(async () => (await first.boundingBox())!.y).toBeLessThan(top);
});

/*
 * Drives the alerts, menus, toasts and the lock of the gallery by click, keyboard, back button and
 * swipe. Besides looking at the screen, several tests read the diary, the list of events that a
 * section writes to the console, to see what was reported and how often. Reports may come after a
 * pop-up has left the screen, so the diary is polled instead of being read once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findPlace } from '../touch';
import { openGallery } from './openGallery';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** The events that the section has recorded, in order. */
async function readDiary(page: Page): Promise<string[]> {
  // Only messages written with `console.info` count as entries, so warnings and errors of the page
  // don't disturb the comparison.
  const messages = await page.consoleMessages();
  return messages.filter((message) => message.type() === 'info').map((message) => message.text());
}

const pressBack = (page: Page) => page.evaluate(() => window.vorlixDevice?.pressBack());

test('alerts wait for each other, and one that is closed twice reports once', async () => {
  const page = await openGallery('alerts');
  await press(page, 'Three at once');
  for (const title of ['First', 'Second', 'Third']) {
    await page.getByRole('alertdialog', { name: title }).waitFor();
    expect(await page.getByRole('alertdialog').count()).toBe(1);
    // `dispatchEvent` fires the click at once, without Playwright's checks that the button is
    // visible and still. The back button follows while the alert may still be closing, which makes
    // two attempts to close the same one. The diary must still have each title once.
    await page.getByRole('button', { name: 'OK' }).dispatchEvent('click');
    await pressBack(page);
    await page.getByRole('alertdialog', { name: title }).waitFor({ state: 'hidden' });
  }
  await expect.poll(() => readDiary(page)).toEqual(['First', 'Second', 'Third']);
});

test('an alert keeps the keyboard, closes with Escape and gives the focus back', async () => {
  const page = await openGallery('alerts');
  const opener = page.getByRole('button', { name: 'Confirmation' });
  await opener.focus();
  await page.keyboard.press('Enter');
  await page.getByRole('alertdialog').waitFor();
  const isFocused = (name: string) =>
    page.getByRole('button', { name }).evaluate((element) => element === document.activeElement);
  // The focus moves into the alert some time after it appears, so this is polled. The Tab presses
  // below need `Cancel` as their starting point.
  await expect.poll(() => isFocused('Cancel')).toBe(true);
  // With two buttons, the second Tab already has to wrap around from `Log Out` to `Cancel`. Focus
  // that escaped to the page behind would fail here.
  for (const name of ['Log Out', 'Cancel', 'Log Out']) {
    await page.keyboard.press('Tab');
    expect(await isFocused(name)).toBe(true);
  }
  await page.keyboard.press('Escape');
  await expect.poll(() => isFocused('Confirmation')).toBe(true);
  await expect.poll(() => readDiary(page)).toEqual(['dismissed']);
});

test('Enter answers an alert with its main button', async () => {
  const page = await openGallery('alerts');
  await press(page, 'Three at once');
  for (const title of ['First', 'Second', 'Third']) {
    await page.getByRole('alertdialog', { name: title }).waitFor();
    await page.keyboard.press('Enter');
    await page.getByRole('alertdialog', { name: title }).waitFor({ state: 'hidden' });
  }
});

test('an alert that must be answered stays', async () => {
  const page = await openGallery('alerts');
  await press(page, 'Must be answered');
  await page.getByRole('alertdialog').waitFor();
  await page.keyboard.press('Escape');
  await pressBack(page);
  // The press succeeds only if the alert has survived both Escape and the back button.
  await press(page, 'Sign in');
  await page.getByRole('alertdialog').waitFor({ state: 'hidden' });
});

test('the lock page’s own alert opens over the lock, everything else is out of reach', async () => {
  const page = await openGallery('alerts');
  await press(page, 'Locked');
  await page.getByRole('button', { name: 'Unlock' }).waitFor();
  const covered = page.getByText('Under the lock');
  // An `inert` ancestor keeps clicks and focus away from the content, even though its text is
  // still in the document.
  expect(await covered.evaluate((element) => element.closest('[inert]') !== null)).toBe(true);
  await press(page, 'Unlock');
  await expect.poll(() => covered.evaluate((element) => element.closest('[inert]'))).toBeNull();
  // This alert must be within reach once the lock is gone.
  await press(page, 'OK');
});

test('a menu reports a choice after it has closed, or that there was none', async () => {
  const page = await openGallery('menus');
  await press(page, 'Message');
  // `exact` matters here, because `Move to trash` would match as well.
  await page.getByRole('menuitem', { name: 'Move to', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Archive' }).click();
  await page.getByRole('menu').waitFor({ state: 'hidden' });
  await press(page, 'Sort');
  await page.getByRole('menu').waitFor();
  await pressBack(page);
  await page.getByRole('menu').waitFor({ state: 'hidden' });
  // The first entry holds the path through both menus, `move` and then `Archive`. The second comes
  // from the menu that was left with the back button.
  await expect.poll(() => readDiary(page)).toEqual(['chosen move:Archive', 'cancelled']);
});

test('the arrow keys walk through a menu and into the next one', async () => {
  const page = await openGallery('menus');
  const readFocus = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
  await page.getByRole('button', { name: 'Message' }).focus();
  await page.keyboard.press('Enter');
  await page.getByRole('menu').waitFor();
  // Going backwards from the first item wraps to the last, `Move to trash`. The first ArrowDown
  // below then wraps forwards to `Reply`.
  await page.keyboard.press('Shift+Tab');
  expect(await readFocus()).toBe('Move to trash');
  for (const name of ['Reply', 'Forward', 'Remove star', 'Move to']) {
    await page.keyboard.press('ArrowDown');
    expect(await readFocus()).toBe(name);
  }
  await page.keyboard.press('Enter');
  await page.getByRole('menuitem', { name: 'Archive' }).waitFor();
  // The inner menu wraps too: up from its first item leads to `Trash`, and down from there to
  // `Back`.
  await page.keyboard.press('ArrowUp');
  expect(await readFocus()).toBe('Trash');
  await page.keyboard.press('ArrowDown');
  expect(await readFocus()).toBe('Back');
});

test('a toast is read out without taking the focus, and Undo takes its action back', async () => {
  const page = await openGallery('toasts');
  await press(page, 'Undo delete');
  const toast = page.locator('[aria-live="polite"]');
  await toast.getByText('Deleted forever').waitFor();
  // Focus that jumped into the toast would interrupt someone who is typing.
  expect(await toast.evaluate((element) => element.contains(document.activeElement))).toBe(false);
  await press(page, 'Undo');
  await toast.getByText('Deleted forever').waitFor({ state: 'hidden' });
  await expect.poll(() => readDiary(page)).toEqual(['undone']);
});

test('a toast that is swiped away commits its action', async () => {
  const page = await openGallery('toasts');
  await press(page, 'Undo delete');
  const toast = page.getByText('Deleted forever');
  const { x, y } = await findPlace(toast);
  await page.mouse.move(x + 20, y + 8);
  await page.mouse.down();
  // The pointer travels 180 pixels to the right in all, from x + 20 to x + 200. The steps produce
  // moves in between, so the toast sees a drag and not a single jump.
  await page.mouse.move(x + 60, y + 8, { steps: 4 });
  await page.mouse.move(x + 200, y + 8, { steps: 4 });
  await page.mouse.up();
  await toast.waitFor({ state: 'hidden' });
  await expect.poll(() => readDiary(page)).toEqual(['committed']);
});

test('all buttons of a toast stay inside it in a narrow window', async () => {
  const page = await openGallery('toasts');
  await page.setViewportSize({ width: 320, height: 640 });
  await page.getByRole('button', { name: 'Undo send' }).click();
  const close = page.getByRole('button', { name: 'Close' });
  // The toast rises from below, so its place across the screen is final.
  const { x, width } = (await close.boundingBox())!;
  // The right edge may be at 304 at most, which leaves a margin of 16 pixels.
  expect(x + width).toBeLessThanOrEqual(320 - 16);
});

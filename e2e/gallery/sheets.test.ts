/*
 * Opens, drags, scrolls and closes sheets with mouse, keys and touch. The section logs its events
 * to the console, and readDiary turns them into a list that the tests compare as a whole, so a
 * missing, repeated or misplaced event shows. Most tests wait for `stands` in that list before the
 * next gesture, because a gesture during the opening would meet a moving sheet. Positions on the
 * screen show what the diary can't: whether the content scrolled or the sheet moved.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { findPlace, swipe } from '../touch';
import { openGallery } from './openGallery';

/**
 * Without `exact` a name would also match longer names that contain it, and a click fails when
 * several buttons match.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** The events that the section has recorded, in order. */
async function readDiary(page: Page): Promise<string[]> {
  // This returns what the page has logged so far, so no listener has to be in place before the
  // page loads. The filter keeps warnings and errors out of the comparison.
  const messages = await page.consoleMessages();
  return messages.filter((message) => message.type() === 'info').map((message) => message.text());
}

test.each<[string, (page: Page) => Promise<unknown>]>([
  ['Escape', (page) => page.keyboard.press('Escape')],
  ['the back button', (page) => page.evaluate(() => window.vorlixDevice?.pressBack())],
  ['a touch outside', (page) => page.mouse.click(200, 300)],
  [
    'a pull',
    async (page) => {
      // The pull goes down by 160 and then by 200, in 16 small moves. A single jump would give the
      // sheet one move event instead of a drag that it can follow.
      await page.mouse.move(196, 440);
      await page.mouse.down();
      await page.mouse.move(196, 600, { steps: 8 });
      await page.mouse.move(196, 800, { steps: 8 });
      await page.mouse.up();
    },
  ],
])('a sheet closes with %s and reports it once', async (_, close) => {
  const page = await openGallery('sheets');
  const name = 'Half or whole';
  await press(page, name);
  await expect.poll(() => readDiary(page)).toEqual([`${name} stands`]);
  await close(page);
  // The dialog leaves the document first, and the diary is polled afterwards because the report
  // may come a little later.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => readDiary(page)).toEqual([`${name} stands`, `${name} has gone`]);
});

test('a double tap opens a sheet', async () => {
  const page = await openGallery('sheets');
  const name = 'Half or whole';
  const { x, y } = await findPlace(page.getByRole('button', { name }));
  // The mouse clicks a point and not an element, so the second click hits whatever lies there
  // after the first one, even a sheet that is just opening.
  await page.mouse.dblclick(x, y, { delay: 20 });
  await expect.poll(() => readDiary(page)).toEqual([`${name} stands`]);
});

test('a sheet that is opened again while it closes starts fresh', async () => {
  const page = await openGallery('sheets');
  const name = 'Half or whole';
  await press(page, name);
  await expect.poll(() => readDiary(page)).toEqual([`${name} stands`]);
  const top = page.getByText('Row 1', { exact: true });
  const start = await findPlace(top);
  // The content is scrolled first, so that a fresh start can be told from a sheet that merely came
  // back as it was.
  await top.hover();
  await page.mouse.wheel(0, 200);
  await expect.poll(async () => (await top.boundingBox())!.y).toBeLessThan(start.y - 100);
  await page.keyboard.press('Escape');
  // A normal click would wait until nothing covers the button, and by then the sheet would have
  // closed. The dispatched event arrives while it is still closing.
  await page.getByText(name, { exact: true }).dispatchEvent('click');
  await expect
    .poll(() => readDiary(page))
    .toEqual(['stands', 'has gone', 'stands'].map((what) => `${name} ${what}`));
  // The same height on the screen means that both the sheet and its scroll position are back at
  // their start.
  expect((await findPlace(top)).y).toBe(start.y);
});

test('a finger on the content of a half-high sheet scrolls it; at its top it takes the sheet along', async () => {
  const page = await openGallery('sheets');
  const name = 'Half or whole';
  await press(page, name);
  await expect.poll(() => readDiary(page)).toEqual([`${name} stands`]);
  const row = page.getByText('Row 8', { exact: true });
  const start = await findPlace(row);
  // The finger moves up by 100. The row must rise by more than 50 but less than 150, which fits
  // scrolled content and not a sheet that has jumped to its full height.
  await swipe(page, { x: 196, y: 700 }, { y: 600 });
  await expect.poll(async () => (await findPlace(row)).y).toBeLessThan(start.y - 50);
  const scrolled = await findPlace(row);
  expect(scrolled.y).toBeGreaterThan(start.y - 150);

  // The finger travels 286 points, from 436 to 150, yet the row must rise by more than 300, so the
  // movement has to go on after the finger lifts.
  await swipe(page, { x: 196, y: 436 }, { y: 150 });
  await expect.poll(async () => (await findPlace(row)).y).toBeLessThan(scrolled.y - 300);
});

test('the owner of a sheet keeps what is typed into it, wherever the caret stands', async () => {
  const page = await openGallery('sheets');
  await press(page, 'As high as its content');
  const field = page.getByRole('textbox', { name: 'Name' });
  await field.pressSequentially('Receipts');
  // Typing at the front shows whether the caret survives an update by the owner. If it jumped to
  // the end after the `M`, the field would hold `MReceiptsy `.
  await page.keyboard.press('Home');
  await page.keyboard.type('My ');
  expect(await field.inputValue()).toBe('My Receipts');
  await page.getByText('11 letters').waitFor();
});

test('menus and further sheets open above a sheet, and Escape closes the topmost', async () => {
  const page = await openGallery('sheets');
  await press(page, 'As high as its content');
  await press(page, 'Menu');
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  await page.getByRole('menu').waitFor({ state: 'detached' });
  await press(page, 'Next sheet');
  await page.getByText('Row 2').waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('Row 2').waitFor({ state: 'detached' });
  // The lower sheet is counted only after the upper one has gone, so a single Escape that closed
  // both would show here.
  expect(await page.getByRole('dialog', { name: 'New folder' }).count()).toBe(1);
});

test('a sheet that must be answered stays', async () => {
  const page = await openGallery('sheets');
  await press(page, 'Stays');
  await expect.poll(() => readDiary(page)).toEqual(['Stays stands']);
  // A key and a touch outside are both tried, and neither may close this sheet.
  await page.keyboard.press('Escape');
  await page.mouse.click(200, 100);
  // Playwright waits until a button stops moving, so this would fail if the sheet were closing.
  await press(page, 'Answer');
  await expect.poll(() => readDiary(page)).toEqual(['Stays stands', 'answered']);
});

test('a sheet can open the next screen, and closes with its own screen', async () => {
  const page = await openGallery('navigation');
  await press(page, 'Open');
  await press(page, 'Go on');
  await page.getByText('The second screen').waitFor();
  // The press on `Go on` leads to the second screen, and the sheet has to leave the document
  // without a further action.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => readDiary(page)).toEqual(['dismissed']);
});

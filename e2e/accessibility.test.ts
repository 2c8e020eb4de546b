/*
 * Checks in a signed-in mailbox that the keyboard and a screen reader can do what a pointer does.
 * Some tests open a view and expect `findNameless` to return an empty list; others press keys and
 * compare the focused element, which `getFocused` reads from the page. Focus often moves only
 * after the view has been redrawn, so several checks poll instead of reading once. Many steps
 * start from the focus that the step before has left, so their order can't be changed freely.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, signIn } from './app';
import { findNameless } from './nameless';

/**
 * The label wins over the text, so a button with both is reported by its label. A row without a
 * label gives all its text, which is why rows are compared with `toContain`.
 */
const getFocused = (page: Page) =>
  page.evaluate(() => {
    const { activeElement: element } = document;
    return element?.getAttribute('aria-label') ?? element?.textContent ?? '';
  });

test('every control in the mailbox and its sheets has a name, and each sheet begins with its own button', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  expect(await findNameless(page)).toEqual([]);
  for (const [sheet, firstButton] of [
    ['Filter', 'Apply filters'],
    ['Profile', 'Close profile'],
  ] as const) {
    await page.getByRole('button', { name: sheet }).click();
    await page.getByRole('dialog').waitFor();
    expect(await findNameless(page)).toEqual([]);
    // The first Tab after opening must land inside the sheet, not on a control of the mailbox
    // behind it.
    await page.keyboard.press('Tab');
    expect(await getFocused(page)).toBe(firstButton);
    await page.keyboard.press('Escape');
    // The next round waits for any dialog, so a sheet that is still closing would be taken for the
    // new one.
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
});

test('every control in an open thread and its menus has a name', async () => {
  const page = await signIn('alice');
  await page.getByText('Re: Dinner on Friday').first().click();
  await page.getByRole('button', { name: /Are you free on Friday evening/ }).click();
  await page.getByRole('button', { name: 'Message actions' }).waitFor();
  expect(await findNameless(page)).toEqual([]);
  await page.getByRole('button', { name: 'Message actions' }).click();
  await page.getByText('Forward', { exact: true }).waitFor();
  expect(await findNameless(page)).toEqual([]);
});

test('every control in the list of files and in their viewers has a name', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117').first().click();
  await page.getByRole('button', { name: 'Attachments, 7' }).click();
  for (const [name, viewer] of [
    ['photo.jpg', 'Images'],
    ['report.pdf', 'Document'],
  ] as const) {
    const file = page.getByRole('button', { name: `Open ${name}` });
    await file.waitFor();
    expect(await findNameless(page)).toEqual([]);
    await file.click();
    await page.getByRole('dialog', { name: viewer }).getByText(name).waitFor();
    expect(await findNameless(page)).toEqual([]);
    await page.keyboard.press('Escape');
    await page.getByRole('dialog', { name: viewer }).waitFor({ state: 'detached' });
    // Escape may have closed the list of files along with the viewer, and the next round needs it
    // open.
    if (!(await file.isVisible())) await page.getByRole('button', { name: 'Attachments, 7' }).click();
  }
});

test('a keyboard alone selects messages, and goes on in the list where it opened one', async () => {
  const page = await signIn('alice');
  const row = page.getByRole('button', { name: /Your verification code/ });
  // Compares the element itself, since another element could have the same text.
  const hasFocus = () => row.evaluate((element) => element === document.activeElement);
  await row.press('Enter');
  await page.getByRole('button', { name: 'Back' }).press('Enter');
  await expect.poll(hasFocus).toBe(true);

  // Enter opens the focused row, even if it is scrolled out of sight.
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 2800);
  // Hovering waits until the row is visible and no longer moves, so Enter is pressed after the
  // scroll has ended.
  await page.getByText('Team lunch', { exact: true }).hover();
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'Your verification code' }).waitFor();
  await page.getByRole('button', { name: 'Back' }).press('Enter');
  await expect.poll(hasFocus).toBe(true);

  // The arrow leaves the button that opens the message for a control in the same row, where Space
  // selects instead of opening.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Space');
  await page.getByText('Selected  1').waitFor();
});

test('a keyboard reaches the toolbar before the rows, and moves from row to row', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  // Presses the keys in turn and reports only the focus after the last one.
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return getFocused(page);
  };

  await page.getByRole('button', { name: 'Profile' }).focus();
  expect(await press('Tab', 'Tab', 'Tab')).toBe('Compose');
  // Each retry presses Tab again, so the number of stops between Compose and the first row isn't
  // fixed here.
  await expect.poll(() => press('Tab')).toContain('Key handover');
  expect(await press('Tab')).toContain('Your verification code');
  expect(await press('ArrowDown')).toContain('Re: Dinner on Friday');
  // Shift+Tab goes back from the dinner thread to the verification code, and ArrowUp from there to
  // the first row.
  expect(await press('Shift+Tab', 'ArrowUp')).toContain('Key handover');

  await press('ArrowRight', 'Space');
  await page.getByText('Selected  1').waitFor();
  await press('Escape');
  await page.getByText('Selected  1').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Search' }).press('Enter');
  // The search replaces the title and the buttons beside it.
  await expect.poll(() => page.getByRole('button', { name: 'Profile' }).count()).toBe(0);
  await page.getByLabel('Search text').press('Escape');
  await page.getByLabel('Search text').waitFor({ state: 'detached' });
  // One Tab reaches Filter only if closing the search has put the focus back in the toolbar, not
  // at the start of the page.
  expect(await press('Tab')).toBe('Filter');
});

test('the Tab key enters the list at the mail that has just arrived', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  const from = { name: 'Dana Fox', address: 'dana@foxmail.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Just arrived' });
  await page.getByText('Just arrived').hover();
  // The banner is the last stop before the list, so a single Tab from it shows which row the list
  // offers first.
  const banner = page.getByRole('button', { name: /^Vorlix VPN/ });
  await banner.focus();
  await page.keyboard.press('Tab');
  expect(await getFocused(page)).toContain('Just arrived');
  await page.keyboard.press('Tab');
  expect(await getFocused(page)).toContain('Key handover');
  // Two steps back undo the two Tabs: from the old first row to the new one, and from there to the
  // banner.
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Shift+Tab');
  expect(await banner.evaluate((element) => element === document.activeElement)).toBe(true);
});

test('a screen reader finds the rows in their order, also after scrolling', async () => {
  const page = await signIn('alice');
  const subjects = ['Key handover', 'Invoice 117', 'Your tickets', 'Old secret'];
  await page.getByText('Key handover').waitFor();
  await page.mouse.move(200, 500);
  // Scrolls down and back up. A list that reuses its row elements can then hold them in another
  // order than the one on the screen.
  for (const [way, subject] of [
    [2800, 'Team lunch'],
    [-2800, 'Key handover'],
  ] as const) {
    await page.mouse.wheel(0, way);
    await page.getByText(subject, { exact: true }).hover();
  }
  const browser = await page.context().newCDPSession(page);
  const getOrder = async () => {
    const { nodes } = await browser.send('Accessibility.getFullAXTree');
    // One text can belong to several nodes of the tree. The set keeps the first place of each, so
    // A, A, B becomes A, B, and the order stays that of reading.
    const read = new Set(nodes.map(({ name }) => name?.value));
    return [...read].filter((text) => subjects.includes(text));
  };
  await expect.poll(getOrder).toEqual(subjects);
});

test('the folders above the mail are one stop of the Tab key, and the arrows move between them', async () => {
  const page = await signIn('alice');
  await page.getByRole('tab', { selected: true }).focus();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect.poll(() => page.getByRole('tab', { selected: true }).textContent()).toContain('Sent');
  // The focus is still on a folder here. If each folder were a stop of its own, this Tab could
  // reach the next one, whose role is also `tab`.
  await page.keyboard.press('Tab');
  expect(await page.evaluate(() => document.activeElement?.getAttribute('role'))).not.toBe('tab');
});

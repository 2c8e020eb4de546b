import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, signIn } from './app';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const getViewer = (page: Page) => page.getByRole('dialog', { name: 'Document' });
const getDocument = (page: Page) => getViewer(page).locator('iframe').contentFrame();

async function openLetter(page: Page, subject: string): Promise<void> {
  await page.getByText(subject, { exact: true }).first().click();
  await page.getByRole('button', { name: /^Attachments, / }).click();
}

const DANA = { name: 'Dana Fox', address: 'dana@fox.example' };

test('a document shows its pages and the current page’s number', async () => {
  const page = await signIn('alice');
  const requested: string[] = [];
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByText('Page 1 of 5').waitFor();
  await getDocument(page).getByText('Page 1 of 5').waitFor({ state: 'attached' });

  page.on('request', (request) => requested.push(request.url()));
  await page.keyboard.press('End');
  await getViewer(page).getByText('Page 5 of 5').waitFor();
  const getWidth = async () => (await getDocument(page).locator('.page').last().boundingBox())?.width;
  const whole = (await getWidth())!;
  await page.keyboard.press('+');
  await expect.poll(getWidth).toBeCloseTo(whole * 1.5);

  // The viewer requests nothing from the network, which could tell others what is read.
  expect(requested.filter((url) => !url.startsWith('blob:'))).toEqual([]);
  await page.keyboard.press('Escape');
  await getViewer(page).waitFor({ state: 'detached' });
});

test('a document keeps its page when the phone is turned', async () => {
  const page = await signIn('alice');
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByText('Page 1 of 5').waitFor();
  await getDocument(page)
    .locator('.page')
    .nth(2)
    .evaluate((sheet) => sheet.scrollIntoView({ block: 'center' }));
  await getViewer(page).getByText('Page 3 of 5').waitFor();
  const isInMiddle = () =>
    getDocument(page)
      .locator('.page')
      .nth(2)
      .evaluate((sheet) => {
        const { top, bottom } = sheet.getBoundingClientRect();
        return Math.abs((top + bottom) / 2 - innerHeight / 2) < 20;
      });
  for (const size of [
    { width: 850, height: 392 },
    { width: 392, height: 850 },
  ]) {
    await page.setViewportSize(size);
    await expect.poll(isInMiddle).toBe(true);
    expect(await getViewer(page).getByText('Page 3 of 5').isVisible()).toBe(true);
  }
});

test('a file that is no document can still be saved, and a failed one is fetched again', async () => {
  const page = await signIn('alice');
  const broken = {
    filename: 'broken #1 50%.pdf',
    contentType: 'application/pdf',
    content: btoa('No document'),
  };
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Broken', attachments: [broken] });
  await control('POST', '/rules', { path: '/attachments/', status: 404, times: 1 });
  await openLetter(page, 'Broken');
  await press(page, 'Open broken #1 50%.pdf');
  await getViewer(page).getByText('This attachment is no longer available.').waitFor();
  await press(page, 'Try again');
  await getViewer(page).getByText("This PDF can't be displayed. Try saving it instead.").waitFor();

  await press(page, 'Save or share PDF');
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Save to Downloads')]);
  expect(download.suggestedFilename()).toBe('broken #1 50%.pdf');
  await page
    .getByRole('alertdialog', { name: 'Saved to Downloads' })
    .getByRole('button', { name: 'OK' })
    .click();
});

test('closing a document stops its download', async () => {
  const page = await signIn('alice');
  await control('POST', '/rules', { path: '/attachments/', hold: true });
  await openLetter(page, 'Invoice 117');
  await press(page, 'Open report.pdf');
  await getViewer(page).getByRole('progressbar').waitFor();
  await press(page, 'Close');
  await getViewer(page).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: /^Attachments, / }).click();
  await page.getByText('PDF · 15 KB').waitFor();
});

/*
 * Downloads attachments in a real page and checks the saved files, the messages and the state
 * shown beside each name. Trouble with the network is arranged through `order`, which posts a rule
 * to the development server before the button is pressed. A rule has to be in place before the
 * request that it is meant for.
 */
import { statSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Without `trouble` the request has no body, as for the `DELETE` that ends the holding.
 */
const order = (page: Page, method: string, trouble?: object) =>
  page.request.fetch(new URL('/dev/rules', page.url()).href, {
    method,
    data: trouble && { path: '/attachments/', ...trouble },
  });

test('a file is saved under its own name, and fetched only once', async () => {
  const name = 'Счёт #5 50%.pdf';
  const page = await openGallery('attachments');
  const fetched: string[] = [];
  // The listener belongs to the page and outlives `reload`, so it counts the requests of both
  // rounds.
  page.on('request', (request) => {
    if (request.url().includes('/attachments/')) fetched.push(request.method());
  });
  for (const [action, said] of [
    ['Save to Downloads', 'Saved to Downloads'],
    ['Choose save location', 'File saved'],
  ] as const) {
    await press(page, `More of ${name}`);
    // Waiting starts before the press, otherwise a quick download could be missed.
    const [download] = await Promise.all([page.waitForEvent('download'), press(page, action)]);
    expect(download.suggestedFilename()).toBe(name);
    expect(statSync(await download.path()).size).toBe(8192);
    await page.getByText(said).waitFor();
    // The reload drops what the page holds in memory. The second round must still save the file
    // without another request, hence the single `GET` below.
    await page.reload();
  }
  expect(fetched).toEqual(['GET']);
});

test('a file opens where something can show it, and is offered for saving where nothing can', async () => {
  const page = await openGallery('attachments');
  const [tab] = await Promise.all([page.waitForEvent('popup'), press(page, 'Open readme.txt')]);
  await tab.getByText('Vorlix Mail keeps this line').waitFor();
  await tab.close();

  await press(page, 'Open budget.xlsx');
  const alert = page.getByRole('alertdialog', { name: 'budget.xlsx' });
  await alert.waitFor();
  await press(page, 'Cancel');
  await alert.waitFor({ state: 'detached' });
});

test('a download that breaks off says so and can be tried again; one that is stopped says nothing', async () => {
  const page = await openGallery('attachments');
  await order(page, 'POST', { cutAfter: 100_000, times: 1 });
  await press(page, 'Open backup.tar.gz');
  await page.getByText("Couldn't download the attachment. Check your connection and try again.").waitFor();
  await page.getByText('backup.tar.gz, 1.9 MB: error').waitFor();

  await order(page, 'POST', { hold: true });
  await press(page, 'Open backup.tar.gz');
  // The held answer keeps the download unfinished until it is stopped. It then goes back to idle,
  // not to error.
  await press(page, 'Stop backup.tar.gz');
  await page.getByText('backup.tar.gz, 1.9 MB: idle').waitFor();
  await order(page, 'DELETE');

  await press(page, 'Open backup.tar.gz');
  await page.getByText('backup.tar.gz, 1.9 MB: ready').waitFor();
});

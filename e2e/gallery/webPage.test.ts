/*
 * Loads a page into a frame and tries its ways out: links, a change of place, a middle click and
 * messages. What it attempts must arrive as text in the application, while no request leaves and
 * no tab opens.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test('a web page can only talk with the application, and can’t leave its frame', async () => {
  const page = await openGallery('webPage');
  const fetched: string[] = [];
  await page.context().route(/example\.test/, (route) => {
    fetched.push(route.request().url());
    return route.abort();
  });
  // The route was set after the first load, so the page is loaded again to record its earliest
  // requests too.
  await page.reload();

  const frame = page.frameLocator('iframe[title="Restless"]');
  await page.getByText('message ready').waitFor();
  await frame.getByText('Link').click();
  await page.getByText('link http://example.test/link').waitFor();
  await frame.getByText('Place').click();
  await frame.getByText('Drawing').click();
  await page.getByText('link http://example.test/drawing').waitFor();
  // A middle click normally opens a new tab, which the count of pages at the end would show.
  await frame.getByText('Link').click({ button: 'middle' });
  await frame.getByRole('button', { name: 'Send' }).click();
  await page.getByText('lost the leaving page').waitFor();
  await page.getByText('Post').click();
  await page.getByText('message heard hello').waitFor();

  expect(fetched).toEqual([]);
  expect(page.context().pages()).toHaveLength(1);
  expect(await page.getByText(/forged/).count()).toBe(0);
});

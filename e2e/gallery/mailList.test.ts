import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

/**
 * The ids of the rows that are drawn again because of the change. `proof` is the text that shows that the change has
 * arrived.
 */
async function getDrawn(page: Page, change: () => void, proof: string): Promise<string[]> {
  await page.evaluate(() => {
    window.drawnMail = new Set();
  });
  await page.evaluate(change);
  await page.getByText(proof).first().waitFor();
  return page.evaluate(() => [...window.drawnMail!]);
}

test('in a folder of 5,000 messages a change redraws its own row alone', async () => {
  const page = await openGallery('mailList');
  await page.getByText('Letter 3 about').waitFor();
  // This is the last of the rows below the visible ones, which are drawn when the application is idle.
  await page.getByText('Letter 31 about').waitFor({ state: 'attached' });

  const changed = () =>
    window.changeMail?.((rows) => rows.map((row) => (row.id === 3 ? { ...row, subject: 'Mended' } : row)));
  expect(await getDrawn(page, changed, 'Mended')).toEqual(['3']);

  const arrived = () =>
    window.changeMail?.((rows) => [{ ...rows[0]!, id: 5001, subject: 'Brand new' }, ...rows]);
  expect(await getDrawn(page, arrived, 'Brand new')).toEqual(['5001']);
});

test('rows with and without files have the height that the list expects', async () => {
  const page = await openGallery('mailList');
  await page.getByText('report.pdf').first().waitFor();
  const heights = await page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLElement>('[data-row="whole"]'), (row) => {
      const card = row.parentElement!;
      return [card.offsetHeight, card.closest<HTMLElement>('[style*="height"]')!.offsetHeight];
    }),
  );
  expect(new Set(heights.map(([content]) => content)).size).toBe(2);
  for (const [content, view] of heights) expect(content).toBe(view);
});

/*
 * Plays the splash in both themes above a button. The press must be counted while the text still
 * says that the splash is shown, which proves that touches pass through it. Once it has gone, no
 * drawing may remain.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test.each(['light', 'dark'] as const)('the %s splash plays, lets touches through and goes', async (theme) => {
  const page = await openGallery('splash', theme);
  await page.locator('svg path').first().waitFor({ state: 'attached' });
  await page.getByRole('button', { name: 'Beneath' }).click();
  await page.getByText('1 presses, splash shown').waitFor();
  await page.getByText('1 presses, splash gone').waitFor();
  expect(await page.locator('svg').count()).toBe(0);
});

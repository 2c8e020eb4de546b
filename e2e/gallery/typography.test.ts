import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test.each([
  ['light', 'rgb(0, 0, 0)'],
  ['dark', 'rgb(234, 235, 237)'],
] as const)('texts are readable in the %s look', async (theme, color) => {
  const page = await openGallery('typography', theme);
  const text = page.getByText('title Quiet and precise').first();
  await expect.poll(() => text.evaluate((element) => getComputedStyle(element).color)).toBe(color);
});

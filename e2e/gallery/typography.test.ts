/*
 * Checks the text colour of both themes and the fonts that the page can load. Both tests ask the
 * browser for its result, a computed style or a loaded font face, and not the source of the
 * styles.
 */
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

test('every font name that screens use has its letters', async () => {
  const page = await openGallery('typography');
  const missing = await page.evaluate(async () => {
    const faces = ['Light', 'Regular', 'Medium', 'SemiBold', 'Bold'].map((face) => `Inter_18pt-${face}`);
    const uncutSans = ['Medium', 'Semibold', 'Bold'].flatMap((face) => [
      `UncutSans${face}`,
      `UncutSans-${face}`,
    ]);
    const names = ['Inter', ...faces, 'UncutSansRegular', ...uncutSans];
    // The sample has a Latin and a Cyrillic letter. load() returns the faces that were needed for
    // them, and an empty list for an unknown name, so fewer than two faces means that a script is
    // missing.
    const loaded = await Promise.all(names.map((name) => document.fonts.load(`16px "${name}"`, 'Aя')));
    return names.filter((_, index) => loaded[index]!.length < 2);
  });
  expect(missing).toEqual([]);
});

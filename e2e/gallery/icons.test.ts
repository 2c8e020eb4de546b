/*
 * Measures the drawings in the icon section and lists the labels of those that are empty or reach
 * beyond their frame.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test('every icon shows something and stays inside its frame', async () => {
  const page = await openGallery('icons');
  await page.getByLabel('Replied, Forwarded').waitFor();
  const strays = await page.locator('svg').evaluateAll((drawings) =>
    drawings.flatMap((drawing) => {
      // `getBBox` measures in the drawing's own units, the same as `viewBox`, so the size on the
      // screen doesn't matter.
      const { x, y, width, height } = (drawing as SVGSVGElement).getBBox();
      const ground = (drawing as SVGSVGElement).viewBox.baseVal;
      const isInside = x >= 0 && y >= 0 && x + width <= ground.width && y + height <= ground.height;
      return width > 0 && isInside ? [] : [drawing.parentElement?.textContent];
    }),
  );
  expect(strays).toEqual([]);
});

/*
 * Checks two controls in a real browser: a switch that answers to clicks and keys, and a button
 * label that shrinks.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test('a switch follows a finger and the keyboard', async () => {
  const page = await openGallery('controls');
  // The locator leaves out `checked`, so it finds the switch in both states.
  const control = page.getByRole('switch', { name: 'On' });
  await control.click();
  await page.getByRole('switch', { name: 'On', checked: false }).waitFor();
  await control.press('Space');
  await page.getByRole('switch', { name: 'On', checked: true }).waitFor();
  await control.press('Enter');
  await page.getByRole('switch', { name: 'On', checked: false }).waitFor();
});

test('a label shrinks to fit its button, but stays readable', async () => {
  const page = await openGallery('controls');
  const size = (label: string) =>
    page.getByText(label, { exact: true }).evaluate((text) => ({
      font: Number.parseFloat(getComputedStyle(text).fontSize),
      isCut: text.scrollWidth > text.clientWidth,
    }));
  const fitting = await size('A label that is a little too long');
  expect(fitting.font).toBeLessThan(17);
  expect(fitting.isCut).toBe(false);
  // 13.6 is 0.8 × 17. The longer label has shrunk that far, still doesn't fit, and is cut off
  // instead of getting smaller.
  expect(await size('A label that is a great deal too long for it')).toEqual({ font: 13.6, isCut: true });
});

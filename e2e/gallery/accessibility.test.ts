/*
 * Opens gallery sections, brings up the pop-ups that a case asks for, and expects `findNameless`
 * to report nothing on the page.
 */
import { expect, test } from 'vitest';
import { findNameless } from '../nameless';
import { openGallery } from './openGallery';

test.each([
  ['controls', 'Continue'],
  ['inputs', 'Seed Phrase'],
  ['settings', 'Delete account'],
  ['icons', 'Registry'],
  ['toasts', 'Message sent', 'Undo send'],
  ['toasts', 'One moment', 'Spinner'],
  ['sheets', 'Row 1', 'Half or whole'],
  ['alerts', 'Keep editing', 'Three buttons'],
  ['menus', 'Reply', 'Message'],
])('every control has a name: %s with "%s"', async (section, text, ...openers) => {
  const page = await openGallery(section);
  for (const name of openers) await page.getByRole('button', { name, exact: true }).click();
  // Without this wait the check could run before the section, or the pop-up opened last, is on the
  // screen.
  await page.getByText(text, { exact: true }).last().waitFor();
  expect(await findNameless(page)).toEqual([]);
});

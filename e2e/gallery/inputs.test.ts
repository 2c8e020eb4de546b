/*
 * Types, pastes and picks words in the inputs section, and compares what the fields hold
 * afterwards. Each test opens its own page, so no text carries over from one to the next. Where
 * the section answers with a text, the test waits for that text before it goes on.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test('a code is pasted with its blank, and completes once', async () => {
  const page = await openGallery('inputs');
  const field = page.getByLabel('Code of 6 digits').first();
  await field.fill('');
  await field.focus();
  // insertText delivers all seven characters in one input event, as a paste does, without key
  // presses.
  await page.keyboard.insertText('123 456');
  await page.getByText('Completed: 123456').waitFor();
  // The field is full by now, so a seventh digit must leave the value as it is.
  await page.keyboard.type('7');
  expect(await field.inputValue()).toBe('123456');
});

test('a phrase is completed from suggestions and checked as soon as it is complete', async () => {
  const page = await openGallery('inputs');
  const field = page.getByLabel('Seed Phrase');
  await field.pressSequentially(`${'Abandon, '.repeat(11)}abou`);
  await page.getByRole('button', { name: 'about' }).click();
  await page.getByText('Valid', { exact: true }).waitFor();
  // Capitals and commas are gone, and the suggestion has replaced `abou` and added a blank.
  expect(await field.inputValue()).toBe(`${'abandon '.repeat(11)}about `);

  // The first press removes the blank, the second the `t`. That leaves `abou`, which is no word of
  // the list.
  await field.press('Backspace');
  await field.press('Backspace');
  await field.blur();
  await page.getByText('Seed phrase contains invalid words').waitFor();
});

test('a word typed into the middle of a phrase stays there, with the caret behind it', async () => {
  const page = await openGallery('inputs');
  const field = page.getByLabel('Seed Phrase');
  await field.fill('abandon ability about');
  // ` about` has six characters, so the caret ends right behind `ability`.
  for (let letter = 0; letter < ' about'.length; letter++) await field.press('ArrowLeft');
  await field.pressSequentially(' Cat ');
  // If the caret had jumped to the end after `Cat `, `dog` would land behind `about`.
  await field.pressSequentially('dog ');
  expect(await field.inputValue()).toBe('abandon ability cat dog about');
});

test('a hidden password can be shown', async () => {
  const page = await openGallery('inputs');
  const field = page.getByLabel('Password', { exact: true });
  expect(await field.getAttribute('type')).toBe('password');
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.poll(() => field.getAttribute('type')).toBeNull();
  expect(await field.inputValue()).toBe('correct horse');
});

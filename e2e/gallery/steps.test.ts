/*
 * Walks through two flows of several steps: creating an account, where the seed phrase has to be
 * saved, and replacing a forgotten password with that phrase. Both tests provoke the failure first
 * and then repeat the step successfully on the same page, so they also show that a failure leaves
 * the flow usable. The phrases of the second test come from the accounts that the service is
 * seeded with.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { ALICE, BOB } from '../../service/seed/accounts';
import { openGallery } from './openGallery';

test('a new password is checked field by field, and the seed phrase must be saved before the next step', async () => {
  const page = await openGallery('steps');
  await page.getByText('Another account').click();
  await page.getByRole('button', { name: 'Create private email' }).click();
  await page.getByLabel('Password', { exact: true }).fill('Abcdefgh');
  // Confirm gets the later, correct password at once. After the first field is corrected to
  // `Abcdefg1`, both agree without typing here again.
  await page.getByLabel('Confirm').fill('Abcdefg1');
  // The message must appear before Continue is pressed.
  await page.getByText('Please add at least one number').waitFor();
  await page.getByLabel('Password', { exact: true }).fill('Abcdefg1');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: "I understand Seed Phrase's importance" }).click();

  const save = () => page.getByRole('button', { name: 'Download & Proceed' }).click();
  await page.evaluate(() => {
    const { createObjectURL } = URL;
    // The replacement puts the original back before it throws, so just one save fails and the next
    // one works.
    URL.createObjectURL = () => {
      URL.createObjectURL = createObjectURL;
      throw new Error('The disk is full');
    };
  });
  await save();
  await page.getByText('Failed to save seed phrase. Please try again.').waitFor();
  await page.getByRole('button', { name: 'Continue without the file' }).waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  // The wait has to begin before the click and is awaited after it. Awaited here, it would block
  // before the download could start.
  const download = page.waitForEvent('download');
  await save();
  const file = await download;
  // The file name shows `alice` only as `a••••`, while the text inside the file names the full
  // address.
  expect(file.suggestedFilename()).toBe('Vorlix Mail Seed Phrase for a••••@vorlix.example.txt');
  expect(await readFile(await file.path(), 'utf8')).toBe(
    'This is a seed phrase for your alice@vorlix.example account. Please keep this private and do not share it ' +
      'under any circumstances\n\norbit lemon candle shadow maple ticket velvet harbor puzzle random timber quieter',
  );
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => page.getByText('Save your Seed Phrase').count()).toBe(0);
});

test('the seed phrase replaces a forgotten password', async () => {
  const page = await openGallery('recovery');
  // The phrase is judged only after the new password has been set, so a wrong phrase passes
  // through the same steps as the right one. After the failure the flow accepts a phrase again,
  // which lets the second call start from the top.
  const submitPhrase = async (phrase: string) => {
    await page.getByLabel('Your Seed Phrase').fill(phrase);
    await page.getByRole('button', { name: 'Submit' }).click();
    await page.getByLabel('Password', { exact: true }).fill('Fresh#2025');
    await page.getByLabel('Confirm').fill('Fresh#2025');
    await page.getByRole('button', { name: 'Set password' }).click();
  };
  await page.getByRole('button', { name: 'Forgot password' }).click();
  await submitPhrase(BOB.phrase);
  await page.getByText('The Seed Phrase is invalid. Please try again').waitFor();
  await submitPhrase(ALICE.phrase);
  await page.getByText('Account restored').waitFor();
  await page.getByText('Password: Fresh#2025').waitFor();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.poll(() => page.getByText('Account restored').count()).toBe(0);
});

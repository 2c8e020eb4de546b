import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

test('a new seed phrase is saved before it is needed', async () => {
  const page = await openGallery('steps');
  await page.getByText('Another account').click();
  await page.getByRole('button', { name: 'Create private email' }).click();
  await page.getByRole('button', { name: "I understand Seed Phrase's importance" }).click();

  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download & Proceed' }).click();
  const file = await download;
  expect(file.suggestedFilename()).toBe('Vorlix Mail Seed Phrase for a••••@vorlix.example.txt');
  expect(await readFile(await file.path(), 'utf8')).toBe(
    'This is a seed phrase for your alice@vorlix.example account. Please keep this private and do not share it ' +
      'under any circumstances\n\norbit lemon candle shadow maple ticket velvet harbor puzzle random timber quieter',
  );
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => page.getByText('Save your Seed Phrase').count()).toBe(0);
});

import { expect, test } from 'vitest';
import { openApp } from './app';

test('the application starts without a complaint', async () => {
  const page = await openApp();
  await page.getByRole('heading').first().waitFor();
  const messages = await page.consoleMessages();
  expect(messages.filter((message) => message.type() === 'error').map((message) => message.text())).toEqual(
    [],
  );
  expect(await page.pageErrors()).toEqual([]);
});

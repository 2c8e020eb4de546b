/*
 * Asks for a captcha in the gallery and reads the outcome that the section prints. A solved one
 * must yield a token and take its frame away, while each way of closing it must end in the same
 * message.
 */
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

const CLOSED = 'Outcome: Verification was not completed. Please try again.';

test.each(['Ask on this screen', 'Ask for another site key'])(
  '%s: a solved captcha goes along',
  async (button) => {
    const page = await openGallery('captcha');
    await page.getByRole('button', { name: button }).click();
    await page.frameLocator('iframe').getByRole('button', { name: 'Verify' }).click();
    await page.getByText(/Outcome: captcha-/).waitFor();
    // `count` doesn't wait, so the frame must already be gone when the outcome appears.
    expect(await page.locator('iframe').count()).toBe(0);
  },
);

test('closing the captcha ends the action', async () => {
  const page = await openGallery('captcha');
  const ask = () => page.getByRole('button', { name: 'Ask on this screen' }).click();

  await ask();
  await page.frameLocator('iframe').getByRole('button', { name: 'Close' }).click();
  await page.getByText(CLOSED).waitFor();

  await ask();
  await page.frameLocator('iframe').getByRole('button', { name: 'Verify' }).waitFor();
  // Playwright would click the middle of the element by default. The position moves the click near
  // its top left corner.
  await page.getByRole('button', { name: 'Close verification' }).click({ position: { x: 20, y: 20 } });
  await page.getByText(CLOSED).waitFor();

  await ask();
  await page.getByRole('dialog', { name: 'Verification' }).press('Escape');
  await page.getByText(CLOSED).waitFor();

  await ask();
  await page.getByRole('dialog', { name: 'Verification' }).waitFor();
  // `true` is the answer expected from the back button while the dialog is open.
  expect(await page.evaluate(() => window.vorlixDevice?.pressBack())).toBe(true);
  await page.getByText(CLOSED).waitFor();
});

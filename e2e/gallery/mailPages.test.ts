/*
 * Shows whole mails in frames and measures the frames from outside. The section prints a line when
 * a page is ready, and the tests wait for these lines before they measure or click. Clicks inside
 * a frame go through press, which first brings the target into view. The second test ends the web
 * processes several times and follows the same lines to see pages return.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openGallery } from './openGallery';

/** After scrolling, the browser needs a moment to learn the new place of a frame. A click before that misses it. */
async function press(thing: Locator): Promise<void> {
  await thing.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  // The first callback runs before the next frame is drawn and the second one frame later, so one
  // full frame lies between the scroll and the click.
  await thing
    .page()
    .evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
  await thing.click();
}

test('a mail page is as high as its content, and wide content is shrunk to the screen', async () => {
  const page = await openGallery('mailPages');
  const getHeight = async (name: string) =>
    (await page.locator(`iframe[title="${name}"]`).boundingBox())!.height;

  // One page ends with a margin, and another is 900 points wide on a screen of 360.
  for (const line of [
    'Long is ready at 578',
    'Wide is ready at 240',
    'Hardly wide is ready at 400',
    'Template is ready',
  ]) {
    // The height is part of the text, so a wrong height lets this wait time out.
    await page.getByText(line).waitFor();
  }
  expect(await getHeight('Long')).toBe(578);
  expect(await getHeight('Growing with its view')).toBeLessThan(500);

  const late = page.frameLocator('iframe[title="With a late part"]');
  // The height is compared with its own start: the first press must add 400 and the second must
  // take them away, so the frame has to shrink as well as grow.
  const before = await getHeight('With a late part');
  await press(late.getByText('More'));
  await expect.poll(() => getHeight('With a late part')).toBe(before + 400);
  await press(late.getByText('More'));
  await expect.poll(() => getHeight('With a late part')).toBe(before);

  const short = page.locator('iframe[title="Short"]');
  await press(short.contentFrame().getByText('line'));
  await short.contentFrame().getByText('Another text').waitFor();

  const template = page.frameLocator('iframe[title="Template"]');
  await press(template.getByText('Copy code'));
  await template.getByText('Copied').waitFor();
  // This looks only at the page around the frames, so the button `Copy code` inside the frame
  // can't satisfy it, although the case of letters is ignored.
  await page.getByText('copy code').waitFor();
  // count() looks once without waiting, so it has to follow the wait for the report above.
  expect(await page.getByText('open https://example.test').count()).toBe(0);
});

test('a page whose process ends comes back, and says so when it ends again and again', async () => {
  const page = await openGallery('mailPages');
  await page.getByText(/Template is ready/).waitFor();
  const lose = () => page.evaluate(() => window.vorlixDevice?.loseWebPages());
  // One ready line exists from the first load. The first loss must bring a second line, and the
  // next loss a third.
  for (const times of [2, 3]) {
    await lose();
    await expect
      .poll(() => page.getByText(/Short is ready/).innerText())
      .toMatch(new RegExp(`(Short is ready[^]*){${times}}`));
  }
  await lose();
  const notice = page.getByText('This email is too heavy to display on this device.');
  await notice.first().waitFor();
  // The count is taken before the retry, because one press must bring back one page and leave the
  // other notices in place.
  const count = await notice.count();
  await page.getByRole('button', { name: 'Try again' }).first().click();
  await expect.poll(() => notice.count()).toBe(count - 1);
  await page.frameLocator('iframe[title="Short"]').getByText('One line').waitFor();
});

/*
 * Signs in as alice, swipes the row "Key handover" from x 380 to x 30 and takes a screenshot
 * before and after. Asserts nothing itself: it ends by printing the logged requests other than
 * GET, for a person to read.
 */
import { test } from 'vitest';
import { getRequests, signIn } from './app';
import { swipe } from './touch';

test(`look`, async () => {
  const page = await signIn('alice');
  page.on('console', (m) => console.log(m.text()));
  page.on('pageerror', (m) => console.log('ERR', m.message));
  await page.getByText('Key handover').waitFor();
  await page.waitForTimeout(500);
  await page.screenshot({ path: `/tmp/rows/m1.png` });
  const b = (await page.getByText('Key handover').boundingBox())!;
  await swipe(page, { x: 380, y: b.y }, { x: 30 });
  await page.waitForTimeout(700);
  await page.screenshot({ path: `/tmp/rows/m2.png` });
  console.log(
    (await getRequests())
      .filter((r) => r.method !== 'GET')
      .map((r) => r.method + r.path + JSON.stringify(r.body))
      .join('\n'),
  );
});

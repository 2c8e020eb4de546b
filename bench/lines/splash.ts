/*
 * Reports the median time on the clock from navigation until the splash is gone, over visits in
 * new contexts that start with the stored data of an earlier reader.
 */
import { PHONE } from '../../e2e/chromium';
import { type Line, median, servePage } from '../measure';
import { readMailOnce } from '../readMailOnce';

const RUNS = 5;

export const line: Line = {
  title: 'Opening until the splash has made way for the mail',
  async measure(browser) {
    const url = await servePage();
    const storageState = await readMailOnce(browser, url);
    const times: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      const context = await browser.newContext({ ...PHONE, storageState });
      const page = await context.newPage();
      const start = performance.now();
      await page.goto(url, { waitUntil: 'commit' });
      // The splash must be seen first: before it exists, the wait for its removal would succeed at
      // once.
      await page.getByTestId('splash').waitFor();
      await page.getByTestId('splash').waitFor({ state: 'detached' });
      times.push(performance.now() - start);
      await context.close();
    }
    return `${median(times).toFixed()} ms`;
  },
};

import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { buildPage } from '../scripts/page.mjs';
import { startService } from '../service/server';

const RUNS = 7;

/** One line of the table; `measure` answers what stands beside the title. */
export interface Line {
  title: string;
  measure: (browser: Browser) => Promise<string>;
}

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Builds the page whose entry lies in a folder, the application's by default, and answers its address. */
export async function servePage(root?: string): Promise<string> {
  const { url } = await startService({ webDir: await buildPage(root) });
  return url;
}

type Wait = (page: Page) => Promise<void>;

/**
 * Milliseconds from asking for an address to the end of `isUsable`, on a phone that has never seen it unless `options`
 * say what it remembers.
 */
export async function timeOpening(
  browser: Browser,
  url: string,
  isUsable: Wait,
  options?: BrowserContextOptions,
) {
  const context = await browser.newContext({ ...PHONE, ...options });
  const page = await context.newPage();
  const start = performance.now();
  await page.goto(url, { waitUntil: 'commit' });
  await isUsable(page);
  const time = performance.now() - start;
  await context.close();
  return time;
}

/** Measures by turns with the empty application, so that a busy machine slows both. */
export async function besideEmptyApplication(browser: Browser, measure: () => Promise<number>) {
  const url = await servePage('bench/empty');
  const times: number[] = [];
  const emptyTimes: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    times.push(await measure());
    emptyTimes.push(await timeOpening(browser, url, (page) => page.getByRole('button').waitFor()));
  }
  const [time, emptyTime] = [median(times), median(emptyTimes)];
  return `${time.toFixed()} ms, ${(time / emptyTime).toFixed(2)} times the ${emptyTime.toFixed()} ms of an empty application`;
}

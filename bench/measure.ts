import type { Browser, BrowserContextOptions, CDPSession, Page } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { buildPage } from '../scripts/page.mjs';
import { startService } from '../service/server';
import { visitQuietly } from './quietPage';
import type { Memory } from './readMailOnce';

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

/** Counts the milliseconds that the page's main thread worked: unlike the clock, they do not grow on a busy machine. */
export async function countWork(session: CDPSession): Promise<() => Promise<number>> {
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
  };
  const start = await read();
  return async () => (await read()) - start;
}

type Wait = (page: Page) => Promise<void>;

/**
 * What the main thread works from asking for an address to the end of `isReached`, on a phone that has never seen it
 * unless `options` say what it remembers.
 */
export async function measureOpening(
  browser: Browser,
  url: string,
  isReached: Wait,
  options?: BrowserContextOptions,
): Promise<number> {
  const context = await browser.newContext({ ...PHONE, ...options });
  const page = await context.newPage();
  const getWork = await countWork(await context.newCDPSession(page));
  await page.goto(url, { waitUntil: 'commit' });
  await isReached(page);
  const work = await getWork();
  await context.close();
  return work;
}

interface Mark {
  name: string;
  /** Microseconds of the thread's own work. */
  tts: number;
}

/** What somebody waits for: something to see, and nothing left that tells of loading. */
export interface Awaited {
  selector: string;
  text?: string;
  without?: string;
}

declare global {
  var hasShown: Promise<void>;
}

/**
 * Looks in the page itself, in the first frame after each change of it: a search from outside would cost as much as what it
 * measures, and a look in every frame would make a page work that only waits for an answer.
 */
function markWhenShown({ selector, text = '', without }: Awaited) {
  const isShown = () => {
    if (without && document.querySelector(without)) return false;
    return Array.from(document.querySelectorAll(selector)).some(
      (found) =>
        found.textContent?.includes(text) &&
        found.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
    );
  };
  performance.clearMarks();
  performance.mark('begin');
  globalThis.hasShown = new Promise((resolve) => {
    let isLooking = false;
    const look = () => {
      isLooking = false;
      if (!isShown()) return;
      changes.disconnect();
      performance.mark('shown');
      resolve();
    };
    const changes = new MutationObserver(() => {
      if (!isLooking) requestAnimationFrame(look);
      isLooking = true;
    });
    changes.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
  });
}

/** What the page's main thread works between two marks that it sets while something is done. */
async function measureMarks(
  browser: Browser,
  page: Page | undefined,
  act: () => Promise<unknown>,
): Promise<number> {
  await browser.startTracing(page, { categories: ['blink.user_timing'] });
  await act();
  const { traceEvents }: { traceEvents: Mark[] } = JSON.parse((await browser.stopTracing()).toString());
  const begin = traceEvents.findLast(({ name }) => name === 'begin')!;
  const shown = traceEvents.find(({ name }) => name === 'shown')!;
  return (shown.tts - begin.tts) / 1000;
}

/** The compiler names functions by a helper that a page lacks. */
const NAME_HELPER = 'globalThis.__name = (value) => value';

/**
 * Marks the first frame in which somebody can see a text. No frame is asked for before the text is there: the slower page
 * would draw more of them.
 */
function markFirstFrame(text: string) {
  performance.mark('begin');
  const look = () => {
    const isShown = Array.from(document.querySelectorAll('[role="button"]')).some(
      (found) =>
        found.textContent?.includes(text) &&
        found.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
    );
    if (isShown) performance.mark('shown');
    else requestAnimationFrame(look);
  };
  new MutationObserver((_changes, observer) => {
    if (!document.body?.textContent?.includes(text)) return;
    observer.disconnect();
    requestAnimationFrame(look);
  }).observe(document, { childList: true, subtree: true });
}

/** What the main thread works from the page's first moment to the first frame in which a text can be seen. */
export function measureFirstFrame(
  browser: Browser,
  url: string,
  text: string,
  memory?: Memory,
): Promise<number> {
  const script = `${NAME_HELPER}; (${markFirstFrame})(${JSON.stringify(text)});`;
  const isOver = "performance.getEntriesByName('shown').length > 0";
  return measureMarks(browser, undefined, () => visitQuietly(browser, { url, script, isOver, memory }));
}

/** What the main thread works from an act until somebody sees what it was for. */
export async function measureWait(
  browser: Browser,
  page: Page,
  awaited: Awaited,
  act: () => Promise<unknown>,
): Promise<number> {
  await page.evaluate(NAME_HELPER);
  return measureMarks(browser, page, async () => {
    await page.evaluate(markWhenShown, awaited);
    await act();
    await page.evaluate(() => globalThis.hasShown);
  });
}

/** Measures by turns with the empty application, so that whatever slows the machine slows both. */
export async function besideEmptyApplication(browser: Browser, measure: () => Promise<number>) {
  const url = await servePage('bench/empty');
  const works: number[] = [];
  const emptyWorks: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    works.push(await measure());
    emptyWorks.push(await measureOpening(browser, url, (page) => page.getByRole('button').waitFor()));
  }
  const [work, emptyWork] = [median(works), median(emptyWorks)];
  return `${work.toFixed()} ms of work, ${(work / emptyWork).toFixed(2)} times the ${emptyWork.toFixed()} ms of an empty application`;
}

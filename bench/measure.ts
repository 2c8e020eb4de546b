import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import { countWork } from '../e2e/countWork';
import { buildPage } from '../scripts/page.mjs';
import { startService } from '../service/server';
import { visitQuietly } from './quietPage';
import type { Memory } from './readMailOnce';

const RUNS = 7;

/** One line of the table. `measure` resolves to the text beside the title. */
export interface Line {
  title: string;
  measure: (browser: Browser) => Promise<string>;
}

export const median = (values: number[]) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Builds the page whose entry lies in this folder, by default the application, and returns its address. */
export async function servePage(root?: string): Promise<string> {
  const { url } = await startService({ webDir: await buildPage(root) });
  return url;
}

type Wait = (page: Page) => Promise<void>;

/**
 * The work of the main thread from opening the address until `isReached` resolves. The browser has no stored data,
 * unless `options` contain some.
 */
export async function measureOpening(
  browser: Browser,
  url: string,
  isReached: Wait,
  options?: BrowserContextOptions,
): Promise<number> {
  const context = await browser.newContext({ ...PHONE, ...options });
  const page = await context.newPage();
  const getWork = await countWork(page);
  await page.goto(url, { waitUntil: 'commit' });
  await isReached(page);
  const work = await getWork();
  await context.close();
  return work;
}

interface Mark {
  name: string;
  /** Microseconds of the thread's work. */
  tts: number;
}

/** What the user waits for: an element that appears, and no sign of loading. */
export interface Awaited {
  selector: string;
  text?: string;
  without?: string;
}

declare global {
  var hasShown: Promise<void>;
}

/**
 * Searches in the page itself, in the first frame after each change. A search from outside would cost as much as the
 * measured work, and a search in every frame would add work while the page only waits for an answer.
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

/** The work of the main thread between two marks that the page sets during an action. */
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

/** The compiler inserts calls of this helper, which the page lacks. */
const NAME_HELPER = 'globalThis.__name = (value) => value';

/**
 * Marks the first frame in which the text is visible. It requests no frames before the text exists: a slower page would
 * draw more of them.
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

/** The work of the main thread from the page's start to the first frame that shows a text. */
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

/** The work of the main thread from an action until its result is visible. */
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

/** Compares with the empty application. Both run by turns, so that a busy machine slows both. */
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

import type { Browser, Page } from 'playwright-core';
import { PHONE } from '../../e2e/chromium';
import { type Line, median, servePage } from '../measure';

const RUNS = 5;
const SLOWDOWN = 4;
const ROWS = 5000;
/** The distance and speed of one flick of the thumb, in points and points per second. */
const FLING = { yDistance: -15_000, speed: 6000 };
/** Before and after the scroll the picture doesn't change. */
const PICTURES_AT_REST = 10;
/** A picture with rows compresses to several times the size of an empty one. */
const NEARLY_EMPTY = 0.4;

interface TraceEvent {
  name: string;
  ts: number;
  args: { snapshot?: string };
}

/** The longest time that one picture stays during a fling, and the share of pictures without rows. */
async function fling(browser: Browser, open: (page: Page) => Promise<unknown>) {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await open(page);
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  await browser.startTracing(page, {
    screenshots: true,
    categories: ['disabled-by-default-devtools.timeline.frame'],
  });
  await session.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 600,
    ...FLING,
    gestureSourceType: 'mouse',
  });
  const trace: { traceEvents: TraceEvent[] } = JSON.parse((await browser.stopTracing()).toString());
  await context.close();

  const shownAt = trace.traceEvents
    .filter(({ name }) => name === 'DrawFrame')
    .map(({ ts }) => ts / 1000)
    .sort((a, b) => a - b)
    .slice(PICTURES_AT_REST, -PICTURES_AT_REST);
  const sizes = trace.traceEvents.flatMap(({ args }) => args.snapshot?.length ?? []);
  const full = Math.max(...sizes);
  return {
    longest: Math.max(...shownAt.slice(1).map((time, index) => time - shownAt[index]!)),
    empty: sizes.filter((size) => size < full * NEARLY_EMPTY).length / sizes.length,
  };
}

/** A page with as many lines of plain text: the least that a long list can cost. */
const PLAIN_PAGE = `<meta name="viewport" content="width=device-width">${Array.from(
  { length: ROWS },
  (_, row) => `<div style="height:80px">Letter ${row + 1} about the harbour</div>`,
).join('')}`;

export const line: Line = {
  title: `A fling over ${ROWS.toLocaleString('en')} messages at a quarter of the processor`,
  async measure(browser) {
    const url = await servePage('e2e/gallery');
    const openList = async (page: Page) => {
      await page.goto(`${url}/?section=mailList`);
      await page.getByText('Letter 3 about').waitFor();
    };
    const flings: Awaited<ReturnType<typeof fling>>[] = [];
    const plain: number[] = [];
    for (let run = 0; run < RUNS; run++) {
      flings.push(await fling(browser, openList));
      plain.push((await fling(browser, (page) => page.setContent(PLAIN_PAGE))).longest);
    }
    const empty = median(flings.map((one) => one.empty)) * 100;
    const longest = median(flings.map((one) => one.longest));
    return `${empty.toFixed()} % of the pictures nearly empty, the longest frame ${longest.toFixed()} ms, ${median(plain).toFixed()} ms on a plain page of as many lines`;
  },
};

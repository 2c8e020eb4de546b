import type { Browser } from 'playwright-core';
import { PHONE } from '../../e2e/chromium';
import { type Line, median, servePage } from '../measure';

const RUNS = 5;
const SLOWDOWN = 4;
/** At both ends of a scroll the picture stands still. */
const PICTURES_AT_REST = 10;

/** The longest time in milliseconds that one picture stays on screen while the list moves. */
async function scroll(browser: Browser, url: string): Promise<number> {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await page.goto(`${url}/?section=mailList`);
  await page.getByText('Letter 3 about').waitFor();
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] });
  await session.send('Input.synthesizeScrollGesture', {
    ...{ x: 200, y: 600, yDistance: -10_000, speed: 2500 },
    gestureSourceType: 'mouse',
  });
  const trace: { traceEvents: { name: string; ts: number }[] } = JSON.parse(
    (await browser.stopTracing()).toString(),
  );
  await context.close();
  const shownAt = trace.traceEvents
    .filter(({ name }) => name === 'DrawFrame')
    .map(({ ts }) => ts / 1000)
    .sort((a, b) => a - b)
    .slice(PICTURES_AT_REST, -PICTURES_AT_REST);
  return Math.max(...shownAt.slice(1).map((time, index) => time - shownAt[index]!));
}

export const line: Line = {
  title: 'Longest frame while scrolling 5,000 messages, at a quarter of the processor',
  async measure(browser) {
    const url = await servePage('e2e/gallery');
    const frames: number[] = [];
    for (let run = 0; run < RUNS; run++) frames.push(await scroll(browser, url));
    return `${median(frames).toFixed()} ms`;
  },
};

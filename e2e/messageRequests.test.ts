/** What the page of a message requests from its sender's server, and until when. */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Frame, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/**
 * The width is a parameter so that a test can tell from `naturalWidth` that the picture has
 * arrived.
 */
const drawPicture = (width: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="40"><rect width="100%" height="100%"/></svg>`;

const APPLICATION = '<meta name="viewport" content="width=device-width"><body style="margin:0">';

/** The sender's server. It answers `/held…` only when the test says so. */
const held = new Map<string, ServerResponse>();
/**
 * Paths in order of arrival, without the pages themselves and the icon. Each test starts with an
 * empty list.
 */
let requests: string[] = [];
let letter = '';
/**
 * The comparison is with undefined because an empty string is a valid page. Held answers are
 * stored by path, so a second request for the same path would replace the first.
 */
const server = createServer(({ url = '' }, answer) => {
  const page = { '/browser': APPLICATION, '/phone': letter, '/favicon.ico': '' }[url];
  if (page !== undefined) return answer.setHeader('content-type', 'text/html').end(page);
  requests.push(url);
  const give = () => answer.setHeader('content-type', 'image/svg+xml').end(drawPicture(90));
  if (url.startsWith('/held')) held.set(url, answer);
  else give();
});
let host = '';
beforeAll(async () => {
  // Port 0 lets the system choose a free port. The address is therefore known only now, and the
  // letters below write HOST in its place.
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
beforeEach(() => {
  requests = [];
  held.clear();
});
// Answers that are still held keep their connections open, and the server couldn't finish closing
// without cutting them.
afterAll(() => server.close().closeAllConnections());

/**
 * This throws if the path hasn't been requested yet, so a test first waits for the request.
 */
const answer = (url: string) =>
  held.get(url)!.setHeader('content-type', 'image/svg+xml').end(drawPicture(90));
/**
 * The target is a path on this same server, so the request that follows is recorded like any
 * other.
 */
const redirect = (url: string, target: string) =>
  held
    .get(url)!
    .writeHead(302, { location: host + target })
    .end();

/** Shows a message as the browser does, in a frame, or as a phone does, in a view of its own. */
async function show(
  side: 'browser' | 'phone',
  html: string,
  prepare?: (page: Page) => Promise<void>,
  width = '100%',
) {
  // Must be set before the page is opened, because the server hands it out as `/phone`.
  letter = buildThemedEmailWebViewHtml({
    html: html.replaceAll('HOST', host),
    colors: lightColors,
    isDark: false,
    options: {
      mobileScale: true,
      scripts: buildEmailWebViewBridge({ source: 'test', readyTimeoutMs: 1200, backgroundColor: '#fff' }),
    },
  });
  const page = await openPage('about:blank');
  // From the beginning the browser's mouse stands on the message, which would count as a touch.
  await page.addInitScript(() => {
    // The listeners are added before any script of the page and catch the events on their way
    // down, so later listeners don't get them.
    for (const name of ['pointerover', 'mouseover'])
      window.addEventListener(name, (event) => event.stopImmediatePropagation(), true);
  });
  // This runs before the navigation, so a clock installed here is in place when the message's
  // scripts start.
  await prepare?.(page);
  // Waiting for the load event would block a phone test, since a held picture delays that event
  // until the test answers.
  await page.goto(`${host}/${side}`, { waitUntil: 'commit' });
  if (side === 'phone') return { page, message: page.mainFrame() };
  await page.evaluate(
    ([srcdoc, width]) => {
      const frame = document.createElement('iframe');
      // Without `allow-same-origin` the letter has an origin of its own and can't reach the page
      // around it.
      frame.setAttribute('sandbox', 'allow-scripts');
      frame.style.cssText = `border: 0; width: ${width}; height: 800px`;
      frame.srcdoc = srcdoc;
      document.body.append(frame);
    },
    [letter, width] as const,
  );
  // The first entry is the page itself, the second the frame just added.
  return { page, message: page.frames()[1]! };
}

const SIDES = ['browser', 'phone'] as const;

/**
 * One keyframe for each percent from 0 to 100. Over the 10 seconds of the animation that is one
 * every 100 milliseconds, each with a path of its own.
 */
const STEPS = Array.from({ length: 101 }, (_, step) => step);
/** Requests another picture every tenth of a second. */
const SPY = `<style>@keyframes spy{${STEPS.map((step) => `${step}%{border-image-source:url(HOST/spy-${step})}`).join('')}}
  #spy{border:2px solid;animation:spy 10s infinite}</style><p id="spy">Hello</p>`;
const countSpies = () => requests.filter((url) => url.startsWith('/spy')).length;

/** Lets the animation go on for a second. */
async function waitForAnimation(message: Frame): Promise<void> {
  // The animation's own time is used because a test may have replaced the page's clock. Without an
  // animation this is NaN, and the wait fails.
  const getTime = () => message.evaluate(() => Number(document.getAnimations()[0]?.currentTime));
  const start = await getTime();
  await expect.poll(getTime).toBeGreaterThan(start + 1000);
}

async function expectNoSpies(message: Frame): Promise<void> {
  // The last requests may still be under way.
  await waitForAnimation(message);
  // Counted after a first second of waiting. The next second passes about ten keyframes, so a
  // message that could still request would raise the number.
  const count = countSpies();
  await waitForAnimation(message);
  expect(countSpies()).toBe(count);
}

test.each(SIDES)('a message that has loaded requests nothing more: %s', async (side) => {
  const { message } = await show(side, `${SPY}<img src="HOST/held" width="90">`);
  // Proves that the animation does send requests; otherwise finding none later would mean nothing.
  await expect.poll(countSpies).toBeGreaterThan(2);
  answer('/held');
  await message.waitForLoadState('load');
  await expectNoSpies(message);
});

test.each(SIDES)('a message that never finishes loading stops its requests too: %s', async (side) => {
  const { page, message } = await show(side, `${SPY}<img src="HOST/held" width="90">`, (page) =>
    page.clock.install(),
  );
  await expect.poll(countSpies).toBeGreaterThan(2);
  let isOpen = true;
  // The test never answers this request, so a closed connection means that the browser has given
  // it up.
  held.get('/held')!.on('close', () => {
    isOpen = false;
  });
  await page.clock.runFor(30_000);
  await expectNoSpies(message);
  // After 30 seconds the new requests have stopped, but the picture under way still has its
  // chance. It is dropped only within the 90 seconds that follow.
  expect(isOpen).toBe(true);
  await page.clock.runFor(90_000);
  await expect.poll(() => isOpen).toBe(false);
});

/**
 * Each key has its own picture for the state of being touched. A request for one would tell the
 * sender which key it was.
 */
const KEYPAD = `<style>p{width:90px}${[1, 2, 3].map((key) => `#k${key}:hover{background:url(HOST/key-${key})}`).join('')}</style>
  ${[1, 2, 3].map((key) => `<p id="k${key}">key</p>`).join('')}`;

test.each(SIDES)('a touch while pictures load tells nothing and loses none of them: %s', async (side) => {
  const { message } = await show(side, `${KEYPAD}<img src="HOST/held" width="90">`);
  await expect.poll(() => requests).toEqual(['/held']);
  for (const key of [1, 2, 3]) await message.locator(`#k${key}`).tap();
  // The picture is sent on to another address after the touches, which shows that one already
  // under way may still follow a redirect.
  redirect('/held', '/moved');
  const getWidth = () => message.locator('img').evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(getWidth).toBe(90);
  expect(requests).toEqual(['/held', '/moved']);
});

/** A picture for each width of the screen, in all the ways that senders write it. */
const RESPONSIVE = `<style>@media (max-width:500px){#hero{background:url(HOST/narrow)}}
    @media (min-width:501px){#hero{background:url(HOST/wide)}}</style><p id="hero">Spring</p>
  <img srcset="HOST/small 400w, HOST/large 2000w" src="HOST/plain">
  <img srcset="HOST/small 400w, HOST/large 2000w" sizes="(max-width: 500px) calc(100vw - 20px), 200vw">
  <picture><source media="(max-width:500px)" srcset="HOST/narrow"><img src="HOST/wide"></picture>
  <picture><source media="(min-width:501px)" srcset="HOST/wide"><img src="HOST/narrow"></picture>`;

test.each(SIDES)('turning the phone takes no picture away: %s', async (side) => {
  const { page, message } = await show(side, RESPONSIVE);
  // The tests take the second such tag as the sign that the message has settled, and turn the
  // phone only then.
  await expect.poll(() => message.locator('meta[http-equiv]').count()).toBe(2);
  // A copy is needed, because the server keeps adding to the same array.
  const before = [...requests];
  await page.setViewportSize({ width: 850, height: 392 });
  await expect.poll(() => message.evaluate(() => window.innerWidth)).toBe(850);
  const read = () =>
    message.evaluate(() => [
      getComputedStyle(document.querySelector('#hero')!).backgroundImage.replace(/.*[/]|"[)]$/g, ''),
      ...Array.from(document.images, (picture) => (picture.complete ? picture.naturalWidth > 0 : 'loading')),
    ]);
  // Two frames give the browser time to apply the new width. Read earlier, the old state could
  // pass for the result.
  await message.evaluate(
    () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))),
  );
  // At 850 the style sheet would choose the wide picture, which was never requested. The narrow
  // one has to stay.
  await expect.poll(read).toEqual(['narrow', true, true, true, true]);
  expect(requests).toEqual(before);
});

test('a part of the message keeps its background picture when the phone is turned', async () => {
  const { page, message } = await show(
    'phone',
    `<style>@media (max-width:500px){.wide{display:none}} @media (min-width:501px){.narrow{display:none}}</style>
    <p class="wide" style="background:url(HOST/wide)">Spring</p><p class="narrow" style="background:url(HOST/narrow)">Spring</p>`,
  );
  await expect.poll(() => message.locator('meta[http-equiv]').count()).toBe(2);
  await page.setViewportSize({ width: 850, height: 392 });
  await expect.poll(() => message.evaluate(() => window.innerWidth)).toBe(850);
  // The other part was hidden at first and so its picture wasn't requested. If it took over now,
  // it would stand there without one.
  expect(await message.locator('p:visible').getAttribute('class')).toBe('narrow');
  expect(requests).toEqual(['/narrow']);
});

test('a message that loads before it is drawn gets the pictures of its styles', async () => {
  // The browser requests them when it draws the page. Here this waits for the test's clock.
  const { page, message } = await show('phone', '<p>Spring</p>', async (page) => {
    await page.clock.install();
    // The clock now stands still, so timers and drawing callbacks wait until the test moves it on.
    await page.clock.pauseAt(Date.now() + 60_000);
  });
  await message.waitForLoadState('load');
  // The background is added after the load event, and its request must still go through.
  await message.locator('p').evaluate((element, address) => {
    element.style.background = `url(${address})`;
  }, `${host}/paper`);
  await expect.poll(() => requests).toEqual(['/paper']);
  await page.clock.runFor(100);
  await expect.poll(() => message.locator('meta[http-equiv]').count()).toBe(2);
});

test('a message that loads before its view has a size gets the pictures for that size', async () => {
  // With no width the frame can't yet tell which picture fits.
  const { page, message } = await show('browser', RESPONSIVE, undefined, '0');
  await message.waitForLoadState('load');
  await page.locator('iframe').evaluate((frame) => {
    frame.style.width = '850px';
  });
  const find = () =>
    message.evaluate(() => Array.from(document.images, (picture) => picture.currentSrc.replace(/.*[/]/, '')));
  // At 850 the first picture needs 850px and the second 200vw, or 1700px, so both take the one of
  // 2000. Both `picture` elements end at the wide one.
  await expect.poll(find).toEqual(['large', 'large', 'wide', 'wide']);
  await expect.poll(() => message.locator('meta[http-equiv]').count()).toBe(2);
  // Checked again after the message has settled, so that settling can't have swapped a picture.
  expect(await find()).toEqual(['large', 'large', 'wide', 'wide']);
});

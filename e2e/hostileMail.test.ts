/**
 * Hostile messages, shown as the reader shows them. Their scripts never run, and they send nothing to their sender.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sanitizeEmailHtml } from '@/html/sanitizer';
import type { PageScript } from '@/html/securePage';
import { mobileGenerateBlockquote } from '@/mail/quotes/quotedMessage';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/**
 * The script of each attack, which reports to the page around the frame. It has no quotation marks, so that it fits
 * into any attribute.
 */
const RUN = 'parent.postMessage(`ran`,`*`)';

/** Each of them runs its script if it is shown unchanged. */
const ATTACKS = [
  `<script>${RUN}</script>`,
  `<script\n/x>${RUN}</script\t>`,
  `<!--<head>--><script>${RUN}</script>`,
  `<!--><script>${RUN}</script>-->`,
  `<!-- --!><script>${RUN}</script>-->`,
  `<![CDATA[><img src=x onerror=${RUN}>]]>`,
  `<img src=x onerror=${RUN}>`,
  `<img/src="x"/onerror=${RUN}>`,
  `<img src="x"onerror="${RUN}">`,
  `<img x" src=x onerror="${RUN}" y="">`,
  `<IMG SRC=x ONERROR\n=\n'${RUN}'>`,
  `<img src=x onerror=${RUN} title="`,
  `<img src=x onerror=${RUN} `,
  `<a title="</style><img src=x onerror=${RUN}>"><style><a title="</style><img src=x onerror=${RUN}>">`,
  `<svg><style><img src=x onerror=${RUN}></style></svg>`,
  `<svg><style><!--</style><a title="--><img src=x onerror=${RUN}>">`,
  `<svg><title><img src=x onerror=${RUN}></title></svg>`,
  `<noscript><p title="</noscript><img src=x onerror=${RUN}>">`,
  `<textarea><p title="</textarea><img src=x onerror=${RUN}>">`,
  `<xmp><p title="</xmp><img src=x onerror=${RUN}>">`,
  `<svg onload=${RUN}>`,
  `<svg><animate onbegin=${RUN} attributeName=x dur=1s>`,
  `<svg><script>${RUN}</script></svg>`,
  `<svg><script href="data:text/javascript,${RUN}"></script></svg>`,
  `<body onload=${RUN}>`,
  `<body onpageshow=${RUN}>`,
  `<details open ontoggle=${RUN}>x</details>`,
  `<style>@keyframes x{}</style><p style="animation:x 1s" onanimationstart="${RUN}">x</p>`,
  `<iframe srcdoc="<script>parent.${RUN}</script>"></iframe>`,
  `<iframe src="javascript:parent.${RUN}"></iframe>`,
  `<object data="data:text/html,<script>parent.${RUN}</script>"></object>`,
  `<embed src="data:text/html,<script>parent.${RUN}</script>">`,
  `<div><template shadowrootmode=open><img src=x onerror=${RUN}></template></div>`,
];

/** These are harmless as they are. They run a script if a sanitizer removes or adds something carelessly. */
const TRAPS = [
  `<scr<meta name=viewport>ipt>${RUN}</scr<meta name=viewport>ipt>`,
  `<scr<script></script>ipt>${RUN}</script>`,
  `<p>a<<form>img src=x onerror=${RUN}>`,
  `<select><style></select><img src=x onerror=${RUN}></style>`,
  `<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=x onerror=${RUN}&gt;">`,
  `https://a.example/"onmouseover="${RUN}`,
];

/** These run a script when the reader clicks them. */
const LINKS = [
  `<a href="javascript:${RUN}">press</a>`,
  `<a href="java&#x0A;script:${RUN}">press</a>`,
  `<a href=" &#1; java&Tab;script&colon;${RUN}">press</a>`,
  `<a href="JaVaScRiPt:${RUN}">press</a>`,
  `<svg><a xlink:href="javascript:${RUN}"><text y=20>press</text></a></svg>`,
  `<svg><a><animate attributeName=href values="javascript:${RUN}" /><text y=20>press</text></a></svg>`,
];

const buildPage = (html: string, scripts: readonly PageScript[] = []) =>
  buildThemedEmailWebViewHtml({ html, colors: lightColors, isDark: false, options: { scripts } });

const buildBridge = () =>
  buildEmailWebViewBridge({ source: 'test', readyTimeoutMs: 1200, backgroundColor: '#fff' });

/** The message as a quote below its answer, here without the page's policy against scripts. */
const buildQuoted = (html: string) => mobileGenerateBlockquote({ from: {}, date: '2027-01-01', html });

/** Shows documents in frames like the reader's. The returned function lists those that have run a script so far. */
async function showFrames(page: Page, documents: string[]): Promise<() => Promise<number[]>> {
  const ran = new Set<number>();
  await page.exposeFunction('onRan', (index: number) => ran.add(index));
  await page.evaluate((documents) => {
    const frames = documents.map((srcdoc) => {
      const frame = document.createElement('iframe');
      frame.setAttribute('sandbox', 'allow-scripts');
      frame.srcdoc = srcdoc;
      return frame;
    });
    window.addEventListener('message', ({ source, data }) => {
      const sender = source as Window;
      const isOf = ({ contentWindow }: HTMLIFrameElement) =>
        contentWindow === sender || contentWindow === sender.parent;
      if (data === 'ran')
        (window as unknown as { onRan: (index: number) => void }).onRan(frames.findIndex(isOf));
    });
    document.body.replaceChildren(...frames);
    return Promise.all(
      frames.map((frame) => new Promise((resolve) => frame.addEventListener('load', resolve))),
    );
  }, documents);
  return async () => [...ran].sort((a, b) => a - b);
}

const countUp = (length: number) => Array.from({ length }, (_, index) => index);

test('no script of a message runs, with or without the page’s policy', async () => {
  const page = await openPage('about:blank');
  const letters = [...ATTACKS, ...TRAPS];
  const getRan = await showFrames(page, [
    // The text behind an attack closes the tags that the attack leaves open.
    ...ATTACKS.map((attack) => `${attack}<p title="">a</p>`),
    ...letters.map((letter) => `${sanitizeEmailHtml(letter)}<p title="">a</p>`),
    ...letters.map((letter) => buildPage(letter)),
    ...letters.map(buildQuoted),
  ]);
  await expect.poll(getRan).toEqual(countUp(ATTACKS.length));
});

/** Opens a document as a page, where the test sees each request. Returns the hosts that receive one. */
async function openMessage(page: Page, html: string): Promise<Set<string>> {
  const hosts = new Set<string>();
  await page.context().unrouteAll();
  await page.context().route(/^https:/, (route) => {
    const { hostname } = new URL(route.request().url());
    if (hostname === 'letter.example') return route.fulfill({ contentType: 'text/html', body: html });
    hosts.add(hostname);
    return route.fulfill({ contentType: 'image/gif', body: '' });
  });
  await page.goto('https://letter.example');
  return hosts;
}

test('no link of a message runs a script', async () => {
  const page = await openPage('about:blank');
  let runs = 0;
  await page.exposeFunction('onRan', () => runs++);
  await page.addInitScript('addEventListener("message", () => onRan())');
  for (const link of LINKS) {
    await openMessage(page, link);
    await page.getByText('press').click();
    await expect.poll(() => runs, { message: link }).toBe(1);
    await openMessage(page, sanitizeEmailHtml(link));
    await page.getByText('press').click();
    // Our own message arrives after any that the click has sent.
    await page.evaluate(() => window.postMessage('end'));
    await expect.poll(() => runs, { message: link }).toBe(2);
    runs = 0;
  }
});

/** Each of them requests a file from the host that replaces HOST. */
const FETCHES = [
  `<link rel=stylesheet href="HOST/a">`,
  `<link rel=prefetch href="HOST/a">`,
  `<iframe src="HOST/a"></iframe>`,
  `<embed src="HOST/a">`,
  `<object data="HOST/a"></object>`,
  `<img src="HOST/a" width=1 height=1>`,
  `<img src="HOST/a" style="display:none">`,
  `<img src="HOST&#x2F;pixel.gif">`,
  `<img srcset="HOST/a 1x" width=1>`,
  `<base href="HOST/"><img src="a">`,
  `<script src="HOST/a"></script>`,
  `<svg><script href="HOST/a"></script></svg>`,
  `<meta http-equiv=refresh content="0;url=HOST">`,
];

test('a message fetches its pictures and nothing else', async () => {
  const page = await openPage('about:blank');
  const aim = (fetch: string, host: string) => fetch.replace('HOST', `https://${host}`);
  for (const fetch of FETCHES) {
    const hosts = await openMessage(page, aim(fetch, 'spy.example'));
    await expect.poll(() => [...hosts], { message: fetch }).toEqual(['spy.example']);
  }
  const letter = FETCHES.map((fetch, index) => aim(fetch, `spy-${index}.example`)).join('');
  const hosts = await openMessage(page, buildPage(`${letter}<img src="//picture.example/a.png" width=300>`));
  expect([...hosts]).toEqual(['picture.example']);
});

const KEYS = [1, 2, 3];
const drawKeys = (write: (id: string) => string) => KEYS.map((key) => write(`id="k${key}"`)).join('<br>');

/** Shown unchanged, each of these tells a server which key the reader touched. */
test.each([
  ['boxes', 'p', 'hover', drawKeys((id) => `<p ${id}>key</p>`)],
  ['links', 'a', 'focus', drawKeys((id) => `<a href="#" ${id}>key</a>`)],
  ['fields', 'input', 'focus', drawKeys((id) => `<input ${id}>`)],
  ['switches', 'label', 'checked', drawKeys((id) => `<label>key<input type="checkbox" ${id}></label>`)],
])('the sender of a keypad of %s doesn’t learn what is typed on it', async (_, name, state, keys) => {
  const page = await openPage('about:blank');
  const styles = KEYS.map((key) => `#k${key}:${state}{background:url(https://key-${key}.example/a)}`).join(
    '',
  );
  const letter = `<style>p{width:60px}${styles}</style><img src="https://picture.example/a.png" width="300">${keys}`;
  const press = async () => {
    for (const index of KEYS.keys()) await page.locator(name).nth(index).tap({ force: true });
    await page.keyboard.press('Tab');
  };
  const told = await openMessage(page, letter);
  await press();
  await expect.poll(() => told.size).toBe(KEYS.length + 1);

  const silent = await openMessage(page, buildPage(letter, buildBridge()));
  await expect.poll(() => [...silent]).toEqual(['picture.example']);
  await press();
  expect(await page.evaluate(() => document.activeElement?.matches('input'))).toBe(false);
  // After a reload all earlier requests of the page have been sent.
  await page.reload();
  expect([...silent]).toEqual(['picture.example']);
});

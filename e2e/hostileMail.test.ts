/** What strangers send, shown as the reader shows it: their scripts never run, and nothing tells them of the reader. */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sanitizeEmailHtml } from '@/html/sanitizer';
import type { PageScript } from '@/html/securePage';
import { mobileGenerateBlockquote } from '@/mail/quotes/quotedMessage';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/** Reports to the page around the frame. It holds no quotation mark, so that it fits into any. */
const RUN = 'parent.postMessage(`ran`,`*`)';

/** Each of them runs when it is shown as it came. */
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

/** They run only where something was cut out of them or added to them carelessly. */
const TRAPS = [
  `<scr<meta name=viewport>ipt>${RUN}</scr<meta name=viewport>ipt>`,
  `<scr<script></script>ipt>${RUN}</script>`,
  `<p>a<<form>img src=x onerror=${RUN}>`,
  `<select><style></select><img src=x onerror=${RUN}></style>`,
  `<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=x onerror=${RUN}&gt;">`,
  `https://a.example/"onmouseover="${RUN}`,
];

/** They wait for a press. */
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

/** As the letter stands below its answer, here without a page that would keep it from running anything. */
const buildQuoted = (html: string) => mobileGenerateBlockquote({ from: {}, date: '2027-01-01', html });

/** Shows documents in frames like the reader's; the answer tells which of them have run something so far. */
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

test('no script of a letter runs, with or without the policy of the page', async () => {
  const page = await openPage('about:blank');
  const letters = [...ATTACKS, ...TRAPS];
  const getRan = await showFrames(page, [
    // What stands behind a letter closes the tags that it left open.
    ...ATTACKS.map((attack) => `${attack}<p title="">a</p>`),
    ...letters.map((letter) => `${sanitizeEmailHtml(letter)}<p title="">a</p>`),
    ...letters.map((letter) => buildPage(letter)),
    ...letters.map(buildQuoted),
  ]);
  await expect.poll(getRan).toEqual(countUp(ATTACKS.length));
});

/** Opens a document as a page of its own, where the test sees each request; the answer tells who was asked. */
async function openLetter(page: Page, html: string): Promise<Set<string>> {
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

test('no link of a letter runs a script', async () => {
  const page = await openPage('about:blank');
  let runs = 0;
  await page.exposeFunction('onRan', () => runs++);
  await page.addInitScript('addEventListener("message", () => onRan())');
  for (const link of LINKS) {
    await openLetter(page, link);
    await page.getByText('press').click();
    await expect.poll(() => runs, { message: link }).toBe(1);
    await openLetter(page, sanitizeEmailHtml(link));
    await page.getByText('press').click();
    // A message of ours comes after whatever the press has sent.
    await page.evaluate(() => window.postMessage('end'));
    await expect.poll(() => runs, { message: link }).toBe(2);
    runs = 0;
  }
});

/** Each asks for something at the host in its place. */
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

test('a letter fetches its pictures and nothing that its reader did not mean to fetch', async () => {
  const page = await openPage('about:blank');
  const aim = (fetch: string, host: string) => fetch.replace('HOST', `https://${host}`);
  for (const fetch of FETCHES) {
    const hosts = await openLetter(page, aim(fetch, 'spy.example'));
    await expect.poll(() => [...hosts], { message: fetch }).toEqual(['spy.example']);
  }
  const letter = FETCHES.map((fetch, index) => aim(fetch, `spy-${index}.example`)).join('');
  const hosts = await openLetter(page, buildPage(`${letter}<img src="//picture.example/a.png" width=300>`));
  expect([...hosts]).toEqual(['picture.example']);
});

const KEYS = [1, 2, 3];
const drawKeys = (write: (id: string) => string) => KEYS.map((key) => write(`id="k${key}"`)).join('<br>');

/** Shown as they came, each of them tells a server which key was touched. */
test.each([
  ['boxes', 'p', 'hover', drawKeys((id) => `<p ${id}>key</p>`)],
  ['links', 'a', 'focus', drawKeys((id) => `<a href="#" ${id}>key</a>`)],
  ['fields', 'input', 'focus', drawKeys((id) => `<input ${id}>`)],
  ['switches', 'label', 'checked', drawKeys((id) => `<label>key<input type="checkbox" ${id}></label>`)],
])('a sender who draws a keypad of %s does not learn what is typed on it', async (_, name, state, keys) => {
  const page = await openPage('about:blank');
  const styles = KEYS.map((key) => `#k${key}:${state}{background:url(https://key-${key}.example/a)}`).join(
    '',
  );
  const letter = `<style>p{width:60px}${styles}</style><img src="https://picture.example/a.png" width="300">${keys}`;
  const press = async () => {
    for (const index of KEYS.keys()) await page.locator(name).nth(index).tap({ force: true });
    await page.keyboard.press('Tab');
  };
  const told = await openLetter(page, letter);
  await press();
  await expect.poll(() => told.size).toBe(KEYS.length + 1);

  const silent = await openLetter(page, buildPage(letter, buildBridge()));
  await expect.poll(() => [...silent]).toEqual(['picture.example']);
  await press();
  expect(await page.evaluate(() => document.activeElement?.matches('input'))).toBe(false);
  // What the page asked for before is asked for by then.
  await page.reload();
  expect([...silent]).toEqual(['picture.example']);
});

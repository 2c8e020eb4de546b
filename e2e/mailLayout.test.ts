/** What senders write for large screens, in the page that the reader builds for a phone. */
import { expect, test } from 'vitest';
import { linkifyPlainTextUrls } from '@/html/linkify';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/**
 * The expected widths below follow from this one, so the browser's page has to be as wide. A cell
 * with a padding of 20 leaves 392 − 40 = 352 pixels, and a picture of 600 × 300 becomes 352 × 176
 * there. Four pictures in a row get 392 / 4 = 98 each.
 */
const PAGE_WIDTH = 392;

/**
 * Wraps a sender's HTML with the same colours, scaling and scripts for each case, so that
 * differences in the result come from the HTML alone.
 */
const buildPage = (html: string) => {
  const scripts = buildEmailWebViewBridge({
    source: 'test',
    readyTimeoutMs: 1200,
    backgroundColor: '#fff',
    keepsGround: true,
  });
  return buildThemedEmailWebViewHtml({
    html,
    colors: lightColors,
    isDark: false,
    options: { mobileScale: true, scripts },
  });
};

/**
 * Gives an image a natural size without a request to any server. Encoding turns the quotes within
 * the SVG into %22, or they would end the src attribute early.
 */
const draw = (width: number, height: number) =>
  `src="data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}"`;
/**
 * Nine sentences of 40 characters make 360, which is far more than one line on the page holds.
 */
const WORDS = 'The ferry leaves at six in the morning. '.repeat(9);
/**
 * Cells that don't wrap are at least as wide as their text, so a table of many columns can't get
 * narrower by breaking lines.
 */
const fill = (columns: number, text: string) => `<td nowrap>${text}</td>`.repeat(columns);

/** `p` is a text beside the part that is too wide, and `i` is a part to look at. */
const ROWS: [cause: string, html: string, seen: object][] = [
  [
    'a logo keeps its own limit',
    `<table width="784"><tr><td><img id="i" ${draw(300, 300)} width="80" style="width:100%;max-width:80px"></td></tr></table>`,
    { i: { width: 40 } },
  ],
  [
    'a picture shrinks to its place and keeps its proportions',
    `<table width="100%" cellspacing="0" cellpadding="20"><tr><td><img id="i" ${draw(9, 9)} width="600" height="300"><p id="p">${WORDS}`,
    { i: { width: 352, height: 176 }, p: { size: 16 } },
  ],
  [
    'an avatar beside a full-width column keeps its size',
    `<table width="100%"><tr><td><img id="i" ${draw(40, 40)} width="40"></td><td width="100%">${WORDS}`,
    { i: { width: 40 } },
  ],
  [
    'a line that is cut off on purpose, and empty boxes, take no room',
    `<div style="overflow:hidden;white-space:nowrap">${'_'.repeat(80)}</div><hr width="640">
     <table width="600"><tr><td bgcolor="red">&nbsp;</td></tr></table><p id="p">${WORDS}`,
    { p: { size: 16, width: PAGE_WIDTH } },
  ],
  [
    'a line that doesn’t wrap does so',
    `<p id="p">Hello</p><div id="i" style="white-space:nowrap">${WORDS}`,
    { p: { size: 16 }, i: { size: 16, width: PAGE_WIDTH } },
  ],
  [
    'a page in the middle of the body is whole',
    `<html><body style="display:flex;justify-content:center"><table id="i" width="560" cellspacing="0"><tr><td>${WORDS}`,
    { i: { isWhole: true, width: PAGE_WIDTH } },
  ],
  [
    'the text beside a table keeps its size, and the table fits',
    `<p id="p">${WORDS}</p><table id="i"><tr>${fill(6, 'Saturday')}`,
    { p: { size: 16 }, i: { isWhole: true } },
  ],
  [
    'a table that would be too small keeps its size, also within another table',
    `<table cellpadding="0" cellspacing="0"><tr><td><p id="p">${WORDS}</p><table><tr>${fill(16, 'Saturday')}<td id="i">Sum`,
    { p: { size: 16, width: PAGE_WIDTH }, i: { size: 16 } },
  ],
  [
    'a table keeps columns that are wide enough for sentences',
    `<p id="p">${WORDS}</p><table width="1000"><tr><td id="i">${WORDS}</td>${`<td>${WORDS}</td>`.repeat(5)}`,
    { p: { size: 16, width: PAGE_WIDTH }, i: { size: 16, width: 152 } },
  ],
  [
    'pictures in a row shrink without the text below them',
    `<div style="white-space:nowrap;font-size:0">${`<img id="i" ${draw(196, 98)}>`.repeat(4)}</div><p id="p">${WORDS}`,
    { p: { size: 16 }, i: { width: PAGE_WIDTH / 4 } },
  ],
  [
    'padding doesn’t widen a box beyond the page',
    `<div style="width:100%;padding:20px"><p id="p">${WORDS}`,
    { p: { size: 16, width: PAGE_WIDTH - 40 } },
  ],
  [
    'a page with a limit in percent adapts itself within a table, too',
    `<table width="100%" cellpadding="0" cellspacing="0"><tr><td><div style="width:640px;max-width:100%"><p id="p">${WORDS}`,
    { p: { size: 16, width: PAGE_WIDTH } },
  ],
  [
    'a table with a large heading isn’t scaled until its other text is too small',
    `<p>${WORDS}</p><table style="font-size:12px"><tr><th colspan="10" style="font-size:30px">Plan<tr>${fill(9, 'Saturday')}<td id="i">Sum`,
    { i: { size: 12 } },
  ],
  [
    'a forwarded page shrinks without the words above it',
    `<p id="p">Shall we go?</p><table id="i" width="784"><tr><td><img ${draw(700, 9)}><td width="300">${WORDS}`,
    { p: { size: 16 }, i: { size: 8, width: PAGE_WIDTH } },
  ],
  [
    'a price stays whole in a narrow column, and nothing lies on it',
    `<table width="100%" style="table-layout:fixed;word-break:break-word"><tr><td>${WORDS}<td width="30" id="i">€1,250.00<td>${WORDS}`,
    { i: { lines: 1, isWithin: true } },
  ],
  [
    'the last of many quotes has room',
    `${`${WORDS}<blockquote style="margin:0 0 0 40px">`.repeat(20)}<p id="p">${WORDS}`,
    { p: { size: 16, width: PAGE_WIDTH - 76 } },
  ],
];

test('on a coloured box, links without a colour of their own have that of the text', async () => {
  const page = await openPage('about:blank');
  const link = '<a href="https://a.example">a.example</a>';
  // The first link lies on the page's own ground and the other two on the coloured box. The last
  // is made from plain text, so links that the reader adds are covered as well.
  const html = `<p>${link}</p><p style="background:#5f7cff;color:#fff">${link}, ${linkifyPlainTextUrls('b@a.example')}</p>`;
  await page.setContent(buildPage(html));
  const readColors = () =>
    page.locator('a').evaluateAll((links) => links.map((element) => getComputedStyle(element).color));
  // The colours come in the order of the document: the theme's link colour once, then the white of
  // the box twice.
  await expect.poll(readColors).toEqual(['rgb(118, 123, 237)', 'rgb(255, 255, 255)', 'rgb(255, 255, 255)']);
});

// Each row is a test of its own in a new page, named by the row's first entry.
test.each(ROWS)('%s', async (_, html, seen) => {
  const page = await openPage('about:blank');
  await page.setContent(buildPage(html));
  const look = () =>
    page.locator('[id]:is(p, #i)').evaluateAll((elements) =>
      Object.fromEntries(
        elements.map((element) => {
          const { left, right, width, height } = element.getBoundingClientRect();
          // A range around the content measures the words themselves, which can stick out of their
          // element's box.
          const words = document.createRange();
          words.selectNodeContents(element);
          // This value already includes the zoom of the ancestors, so it is taken once. Transforms
          // are not added up that way, and the loop multiplies them from the element to the root.
          let scale = (element as Element & { currentCSSZoom: number }).currentCSSZoom;
          for (let around: Element | null = element; around; around = around.parentElement)
            scale *= new DOMMatrix(getComputedStyle(around).transform).a;
          // The computed font size doesn't show the shrinking, so it is multiplied by the scale.
          // In the forwarded page, a table of 784 pixels is halved to 392, and its text of 16
          // pixels counts as 8.
          const size = Number.parseFloat(getComputedStyle(element).fontSize) * scale;
          // One pixel of tolerance on the right absorbs fractions from scaling.
          const isWhole = left >= 0 && right <= innerWidth + 1;
          // Text gives one rectangle for each line, so a price that is broken in two would count
          // as 2.
          const lines = words.getClientRects().length;
          const isWithin = words.getBoundingClientRect().right <= right;
          const sizes = { width: Math.round(width), height: Math.round(height), size: Math.round(size) };
          // Entries are keyed by id. Where several elements share one, as in the row of four
          // pictures, the last of them is compared.
          return [element.id, { ...sizes, isWhole, isWithin, lines }];
        }),
      ),
    );
  // Polling leaves the page's scripts time to adapt the layout. A row names just the values it
  // cares about, and toMatchObject ignores the others.
  await expect.poll(look).toMatchObject(seen);
});

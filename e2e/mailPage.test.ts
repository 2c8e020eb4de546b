/** The page that the reader builds for a message, without the application around it. */
import { expect, test } from 'vitest';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

/**
 * Builds the whole document for one message: its HTML in the light theme, with scaling for small
 * screens and the bridge script included. The limit of 1,000,000 pixels is what the last test goes
 * just beyond.
 */
const buildPage = (html: string) =>
  buildThemedEmailWebViewHtml({
    html,
    colors: lightColors,
    isDark: false,
    options: {
      mobileScale: true,
      scripts: buildEmailWebViewBridge({
        source: 'test',
        readyTimeoutMs: 1200,
        backgroundColor: '#fff',
        mostPixels: 1_000_000,
      }),
    },
  });

const CELLS = ['first', 'second', 'third'].map((name) => `<td width="300">${name}</td>`).join('');
/**
 * Three cells of 300 fill the 900 exactly, without spacing, so each takes a third of whatever
 * width the table is shrunk to.
 */
const WIDE = `<table width="900" cellspacing="0"><tr>${CELLS}</tr></table>`;

// Direction can come from the root, the body, a style, an inner element or only Hebrew text. The
// expected places are the same for all of them.
test.each([
  `<html><body>${WIDE}`,
  `<html dir="rtl"><body>${WIDE}`,
  `<html><body dir="rtl">${WIDE}`,
  `<html><body style="direction:rtl">${WIDE}`,
  `<div dir="rtl">${WIDE}</div>`,
  WIDE.replace('first', 'שלום'),
])('a wide message is shrunk to the view, from left to right or right to left: %s', async (html) => {
  const page = await openPage('about:blank');
  await page.setContent(buildPage(html));
  // Sorted by the left edge, because a table laid out from right to left has its first cell on the
  // right.
  const findCells = () =>
    page.locator('td').evaluateAll((cells) =>
      cells
        .map((cell) => cell.getBoundingClientRect())
        .map(({ left, right }) => [Math.round(left), Math.round(right)])
        .sort(([a = 0], [b = 0]) => a - b),
    );
  // With a view of 392 the edges are 0, 131, 261 and 392, rounded from multiples of 130.67.
  const [first, second, third] = [0, 1, 2].map((column) => [
    Math.round((column * 392) / 3),
    Math.round(((column + 1) * 392) / 3),
  ]);
  await expect.poll(findCells).toEqual([first, second, third]);
});

/**
 * The size is the picture's own, and nothing is loaded over the network. Encoding also keeps the
 * quotes of the SVG from ending the src attribute.
 */
const drawPicture = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`;

/**
 * The coordinates belong to a picture laid out at 800 by 400.
 */
const AREAS = `<map name="offers"><area shape="rect" coords="0,0,400,200" href="https://shop.example/left">
  <area shape="rect" coords="400, 0, 800, 200" href="https://shop.example/right">
  <area shape="circle" coords="400,300,90" href="https://shop.example/middle"></map>`;

// Each picture is 800 wide before shrinking. Three have 1200 pixels of their own, so scaling the
// areas by the natural size would misplace them.
test.each([
  ['width and height', `<img src="${drawPicture(1200, 600)}" width="800" height="400" usemap="#offers">`],
  ['a width', `<img src="${drawPicture(1200, 600)}" width="800" usemap="#offers">`],
  ['a style', `<img src="${drawPicture(1200, 600)}" style="width:800px" width="100%" usemap="#offers">`],
  ['nothing', `<img src="${drawPicture(800, 400)}" usemap="#offers">`],
])('the links on a picture shrink with it and follow a turned phone: %s', async (_, picture) => {
  const page = await openPage('about:blank');
  await page.setContent(buildPage(picture + AREAS));
  const findLinks = () =>
    page.locator('img').evaluate((image) => {
      const { left, top, width, height } = image.getBoundingClientRect();
      // Takes fractions of the picture, so the same points fit any width. 0.45 and 0.2 mean 360,80
      // in the map, which is in the left area; 0.9 and 0.75 mean 720,300, outside the circle,
      // where the picture itself has no href.
      const at = (across: number, down: number) =>
        document.elementFromPoint(left + across * width, top + down * height)?.getAttribute('href');
      return [Math.round(width), at(0.45, 0.2), at(0.55, 0.2), at(0.5, 0.75), at(0.9, 0.75)];
    });
  const links = ['left', 'right', 'middle'].map((name) => `https://shop.example/${name}`);
  await expect.poll(findLinks).toEqual([392, ...links, null]);
  await page.setViewportSize({ width: 600, height: 392 });
  await expect.poll(findLinks).toEqual([600, ...links, null]);
});

test('a picture with too many pixels is replaced by a notice', async () => {
  const page = await openPage('about:blank');
  // 2000 × 501 is 1,002,000 pixels, just over the limit, and 1000 × 1000 is exactly at it and
  // stays. Both are shown 40 wide, so the displayed size doesn't count.
  const [huge, usual] = [drawPicture(2000, 501), drawPicture(1000, 1000)];
  await page.setContent(buildPage(`<p><img src="${huge}" width="40"><img src="${usual}" width="40">`));
  await page.getByText("This image can't be shown").waitFor();
  expect(
    await page.locator('img').evaluateAll((images) => images.map((image) => image.getAttribute('src'))),
  ).toEqual([usual]);
});

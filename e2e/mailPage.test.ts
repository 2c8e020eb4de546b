/** The page that the reader builds for a message, without the application around it. */
import { expect, test } from 'vitest';
import { buildThemedEmailWebViewHtml } from '@/mail/reader/html/themedPage';
import { buildEmailWebViewBridge } from '@/mail/reader/page/emailBridge';
import { lightColors } from '@/ui/theme/colorTokens';
import { openPage } from './browser';

const buildPage = (html: string) =>
  buildThemedEmailWebViewHtml({
    html,
    colors: lightColors,
    isDark: false,
    options: {
      mobileScale: true,
      scripts: buildEmailWebViewBridge({ source: 'test', readyTimeoutMs: 1200, backgroundColor: '#fff' }),
    },
  });

const CELLS = ['first', 'second', 'third'].map((name) => `<td width="300">${name}</td>`).join('');
const WIDE = `<table width="900" cellspacing="0"><tr>${CELLS}</tr></table>`;

test.each([
  `<html><body>${WIDE}`,
  `<html dir="rtl"><body>${WIDE}`,
  `<html><body dir="rtl">${WIDE}`,
  `<html><body style="direction:rtl">${WIDE}`,
  `<div dir="rtl">${WIDE}</div>`,
  `<p>שלום</p>${WIDE}`,
])('a wide message is shrunk to the view, from left to right or right to left: %s', async (html) => {
  const page = await openPage('about:blank');
  await page.setContent(buildPage(html));
  const findCells = () =>
    page.locator('td').evaluateAll((cells) =>
      cells
        .map((cell) => cell.getBoundingClientRect())
        .map(({ left, right }) => [Math.round(left), Math.round(right)])
        .sort(([a = 0], [b = 0]) => a - b),
    );
  const [first, second, third] = [0, 1, 2].map((column) => [
    Math.round((column * 392) / 3),
    Math.round(((column + 1) * 392) / 3),
  ]);
  await expect.poll(findCells).toEqual([first, second, third]);
});

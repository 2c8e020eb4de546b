/*
 * Pins down how the sender's colours are read and then changed for a dark surface. Text,
 * backgrounds and borders are each adapted against the same small theme, and results are compared
 * as written `rgb(…)` text, which rounds the channels and drops the opacity.
 */
import { expect, test } from 'vitest';
import { adaptBackground, adaptBorder, adaptText, getContrast, parseColor, writeColor } from './mailColors';

const color = (text: string) => parseColor(text)!;
const SURFACE = color('#212121');
const THEME = { text: color('#EAEBED'), link: color('#5F7CFF'), surface: SURFACE, border: color('#373737') };

test.each([
  ['#fff', 'rgb(255, 255, 255)'],
  ['#12AbEF', 'rgb(18, 171, 239)'],
  ['rgb(300, 1.4, -5)', 'rgb(255, 1, 0)'],
  ['rgba(1, 2, 3, 0.5)', 'rgb(1, 2, 3)'],
  ['rgba(1, 2, 3, 0.01)', undefined],
  ['transparent', undefined],
  ['', undefined],
])('reads %j', (text, written) => {
  const parsed = parseColor(text);
  expect(parsed && writeColor(parsed)).toBe(written);
});

// White on green is returned although its contrast is only about 3.1: no mixture reaches 4.5, so
// the fallback is the target, white. On orange even white fails, so the darker brown moves towards
// black, and 40% is the first step that is readable: 133 becomes 80, or `50` in hex.
test.each([
  ['black becomes the theme’s text', '#000', SURFACE, false, '#EAEBED'],
  ['bluish ink becomes the theme’s text', '#4a5568', SURFACE, false, '#EAEBED'],
  ['light text stays', '#ddd', SURFACE, false, '#ddd'],
  ['a grey link on black becomes the theme’s link', '#444', color('#000'), true, '#5F7CFF'],
  ['white on dark blue stays', '#fff', color('#003080'), false, '#fff'],
  ['white on green stays', '#fff', color('#28a745'), false, '#fff'],
  ['brown on orange becomes darker', '#85261d', color('#f4774b'), false, '#501711'],
  ['white on yellow becomes grey', '#fff', color('#ffee00'), false, '#666'],
])('%s', (_, text, background, isLink, expected) => {
  expect(writeColor(adaptText(color(text), background, isLink, THEME))).toBe(writeColor(color(expected)));
});

test('coloured text keeps its hue and becomes readable with the smallest change', () => {
  const red = adaptText(color('#8b0000'), SURFACE, false, THEME);
  expect(red.red).toBeGreaterThan(red.green);
  expect(getContrast(red, SURFACE)).toBeGreaterThanOrEqual(4.5);
  // Steps of 20% towards white are tried in turn. 60% is the first that reaches 4.5: 139 + 0.6 ×
  // 116 = 208.6, and 0 + 0.6 × 255 = 153.
  expect(writeColor(red)).toBe('rgb(209, 153, 153)');
});

// Strong colours move 72% towards the surface and greyish ones 86%: for `#e0e0e0`, 224 − 0.86 ×
// 191 = 59.74. Undefined means that the surface shows through.
test.each([
  ['#fff', undefined],
  ['#f8f8f8', undefined],
  ['#003080', 'rgb(0, 48, 128)'],
  ['#fff3b0', 'rgb(95, 92, 73)'],
  ['#e0e0e0', 'rgb(60, 60, 60)'],
])('a background of %s becomes %s', (text, expected) => {
  const adapted = adaptBackground(color(text), THEME);
  expect(adapted && writeColor(adapted)).toBe(expected);
});

// One case for each branch: light borders move 38% towards the theme's border, dark ones become
// it, and those between move 45% towards white.
test.each([
  ['#ddd', 'rgb(158, 158, 158)'],
  ['#222', 'rgb(55, 55, 55)'],
  ['#999', 'rgb(199, 199, 199)'],
])('a border of %s becomes %s', (text, expected) => {
  expect(writeColor(adaptBorder(color(text), THEME))).toBe(expected);
});

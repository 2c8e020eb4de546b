/*
 * Runs small messages through both exported functions, which share one search, and checks what
 * counts as a tracker. The first table cuts a picture out of a paragraph and covers sizes, styles,
 * addresses and tag names. The second asks whether a style sheet brings a hidden picture back on a
 * phone, which makes it no tracker. The rest covers speed with huge style sheets, the list of
 * hosts, and pictures in CSS, where only the url() is replaced.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { countTrackingPixels, stripTrackingPixels } from './trackers';

/**
 * Neither this host nor its path looks like a tracker's, so in the rows that use it only size,
 * style and place decide.
 */
const SOURCE = 'src="https://Mail.shop.example/a.png"';

// Sizes up to 3 pixels are tiny, but one larger side is enough to keep a picture, as with width=1
// height=300. The path with ".." has to be resolved before it matches: /track/x/../open/7 becomes
// /track/open/7.
test.each([
  ['a pixel', `<img ${SOURCE} width="1" height='1'>`, true],
  ['a pixel by its style', `<img ${SOURCE} style="width:1px; height : 3px">`, true],
  ['a picture that grows on narrow screens', `<img ${SOURCE} style="width:0;max-height:0">`, false],
  ['a flat one', `<IMG ${SOURCE} height=0>`, true],
  ['a spacer', `<img ${SOURCE} width=1 height=300>`, false],
  ['one that is as narrow as its frame', `<img ${SOURCE} style="max-width:1px">`, false],
  ['a hidden one', `<img ${SOURCE} style="display : NONE">`, true],
  ['a hidden one with a size', `<img ${SOURCE} width=600 style="display:none">`, false],
  ['a clear one', `<img ${SOURCE} style="opacity:0.00">`, true],
  ['a pale one', `<img ${SOURCE} style="opacity:0.5">`, false],
  ['one from a tracker', '<img src="//T.mailtrack.io/a.png" width=600>', true],
  ['one whose domain ends like a tracker', '<img src="https://notmailtrack.io/a.png">', false],
  ['a beacon', '<img src="https://a.example/track/open/7">', true],
  ['a path with ".."', '<img src="https://a.example/track/x/../open/7">', true],
  ['a path that ends in pixel', '<img src="https://a.example/pixel">', true],
  ['a picture in pixels', '<img src="https://a.example/pixels/b.png">', false],
  ['a query', '<img src="https://a.example/b?c=1&amp;open=1">', true],
  ['an encoded address', '<img src="https:&#x2F;&#x2F;a.example/pixel.gif?b">', true],
  ['one with backslashes', '<img src="https:\\\\mailtrack.io\\a.png">', true],
  ['one with a slash too many', '<img src="https:///mailtrack.io/a.png">', true],
  ['one with none', '<img src="https:mailtrack.io/a.png">', true],
  ['one whose scheme is broken', '<img src="ht\ntps://mail&#10;track.io/a.png">', true],
  ['one whose host is encoded', '<img src="https://m%61iltrack.io./a.png">', true],
  ['one that larger screens get', '<img srcset="https://a.example/b 1x,https://mailtrack.io/c 2x">', true],
  [
    'a pixel that has an address for larger screens only',
    '<img srcset="https://a.example/b 1x" width=1>',
    true,
  ],
  ['one under another name', `<image ${SOURCE} width=1>`, true],
  ['a pixel in a drawing', '<image xlink:href="https://a.example/b" width=1 height=1 />', true],
  ['an attached picture', '<img src="cid:a" width=1 height=1>', false],
  ['a picture within the text', '<img src="data:image/gif;base64,AA" width=1>', false],
  ['a picture that shows what a tracker is', `<img ${SOURCE} alt="display:none width=1">`, false],
  ['one in a comment', `<!-- <img ${SOURCE} width=1> -->`, false],
])('%s', (_, html, isTracker) => {
  // The letters around the picture show that exactly its tag is cut out. Without a tracker, the
  // message has to come back unchanged.
  const { html: stripped, count } = stripTrackingPixels(`<p>a${html}b</p>`);
  expect(count).toBe(isTracker ? 1 : 0);
  expect(stripped).toBe(isTracker ? '<p>ab</p>' : `<p>a${html}b</p>`);
});

/**
 * The pictures are hidden by their own style attribute, which a style sheet overrides only with
 * !important.
 */
const SHOWN = 'display: block !important; width: 100% !important';
const NARROW = '@media only screen and (max-width: 600px)';
const HIDDEN = 'style="display:none"';

// The last column tells whether the picture under test stays. With width=0 height="0" a style
// sheet can still save it. With width=1 it is a tracker before the style sheet is even asked.
test.each([
  ['shown on narrow screens', `${NARROW}{.a,.phone{${SHOWN}}}`, `class="b phone" ${HIDDEN}`, true],
  ['without a size until then', `${NARROW}{.phone{${SHOWN}}}`, 'class="phone" width=0 height="0"', true],
  ['shown wherever styles are known', `table td > img.phone{${SHOWN}}`, `class=phone ${HIDDEN}`, true],
  ['named by an attribute', `${NARROW}{*[class="phone"]{${SHOWN}}}`, `class=phone ${HIDDEN}`, true],
  ['named by its id', `${NARROW}{#phone{${SHOWN}}}`, `id=phone ${HIDDEN}`, true],
  ['for the dark look', `@media (prefers-color-scheme:dark){.dark{${SHOWN}}}`, `class=dark ${HIDDEN}`, true],
  ['in a hidden block whose pictures are shown', `${NARROW}{.block img{${SHOWN}}}`, HIDDEN, true],
  ['beside such pictures', `${NARROW}{.phone{${SHOWN}}}`, `class=a ${HIDDEN}`, false],
  ['in a block that is shown', `${NARROW}{.block{${SHOWN}}}`, HIDDEN, false],
  ['that a style for all pictures names', `${NARROW}{img, .message img{${SHOWN}}}`, HIDDEN, false],
  ['that stays a dot', `${NARROW}{.phone{${SHOWN}}}`, `class=phone width=1 ${HIDDEN}`, false],
  ['that stays hidden', `${NARROW}{.phone{display:none!important}}`, `class=phone ${HIDDEN}`, false],
  ['whose style is too weak', `${NARROW}{.phone{display:block}}`, `class=phone ${HIDDEN}`, false],
  ['shown on paper', `@media print{.phone{${SHOWN}}}`, `class=phone ${HIDDEN}`, false],
  ['shown on wide screens', `@media (min-width:600px){.phone{${SHOWN}}}`, `class=phone ${HIDDEN}`, false],
])('a hidden picture %s', (_, styles, attributes, stays) => {
  // The inner div has closed before the picture, which still belongs to the hidden block, so
  // ".block img" has to reach it.
  const block = `<div class="block" ${HIDDEN}><div>a</div><img ${SOURCE} ${attributes}></div>`;
  const html = `<style>${styles}</style><div class="message">${block}<img ${SOURCE} ${HIDDEN}></div>`;
  // The last one is a tracker.
  expect(countTrackingPixels(html).count).toBe(stays ? 1 : 2);
});

test.each([
  '@a{',
  '.a,',
  '.a ',
  '{',
  '}',
  'display:',
  'a{display:b',
  '[class=',
  '/*',
  '.a img{display:a!important}',
])('reads styles that repeat "%s" quickly', (piece) => {
  const html = `<img ${SOURCE} ${HIDDEN}><style>${piece.repeat(1_000_000 / piece.length)}</style>`;
  expect(measureWork(() => countTrackingPixels(html))).toBeLessThan(1000);
});

test('counts every pixel and names each host once', () => {
  const pixel = (host: string) => `<img src="https://${host}/a" width=1>`;
  // The third host differs from the first only by case and port, so it adds to the count but not
  // to the hosts.
  const html = pixel('b.example') + pixel('a.example') + pixel('B.example:8443');
  expect(countTrackingPixels(html)).toEqual({ count: 3, hosts: ['b.example', 'a.example'] });
});

// In the second row the quotes and the ampersand are character references, which must be decoded
// before "&open=" can match.
test.each([
  ['<p style="background:url(https://mailtrack.io/a)">a</p>', '<p style="background:none">a</p>'],
  [
    '<p style="color:red;background:#fff url( &quot;https://a.example/b?c=1&amp;open=1&quot; ) top">a</p>',
    '<p style="color:red;background:#fff none top">a</p>',
  ],
  [
    "<style>@media print{p{background:url('//a.example/wf/open')}}</style><p>a</p>",
    '<style>@media print{p{background:none}}</style><p>a</p>',
  ],
])('takes a tracker out of the styles of %s', (html, stripped) => {
  expect(stripTrackingPixels(html)).toMatchObject({ html: stripped, count: 1 });
});

// The address in the text belongs to a tracker's domain, but only style attributes and style
// elements are searched for url().
test('leaves other pictures in styles, and addresses in the text', () => {
  const html = '<p style="background:url(https://a.example/b.png)">url(https://mailtrack.io/a)</p>';
  expect(stripTrackingPixels(html)).toEqual({ html, count: 0, hosts: [] });
});

import { expect, test } from 'vitest';
import { countTrackingPixels, stripTrackingPixels } from './trackers';

const SOURCE = 'src="https://Mail.shop.example/a.png"';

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
  const { html: stripped, count } = stripTrackingPixels(`<p>a${html}b</p>`);
  expect(count).toBe(isTracker ? 1 : 0);
  expect(stripped).toBe(isTracker ? '<p>ab</p>' : `<p>a${html}b</p>`);
});

test('counts every pixel and names each host once', () => {
  const pixel = (host: string) => `<img src="https://${host}/a" width=1>`;
  const html = pixel('b.example') + pixel('a.example') + pixel('B.example:8443');
  expect(countTrackingPixels(html)).toEqual({ count: 3, hosts: ['b.example', 'a.example'] });
});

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

test('leaves other pictures in styles, and addresses in the text', () => {
  const html = '<p style="background:url(https://a.example/b.png)">url(https://mailtrack.io/a)</p>';
  expect(stripTrackingPixels(html)).toEqual({ html, count: 0, hosts: [] });
});

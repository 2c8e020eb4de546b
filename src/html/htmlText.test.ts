/*
 * Checks that text, links and hosts are read from messages as a browser would show or follow them,
 * also when the markup is broken. The long inputs guard against work that grows much faster than
 * the message.
 */
import { expect, test } from 'vitest';
import { getRegistrableDomain, getUrlHost } from '@/mailSafety/domains';
import { measureWork } from '@/testing/measureWork';
import { decodeHtmlEntities, extractAnchors, htmlToPlainText } from './htmlText';

// Decoding runs once, so "&amp;lt;" gives "&lt;" and not "<". Number 1114112 is 0x110000, one past
// the last code point, and stays as written.
test.each([
  ['&#x41;&#65;&LT;&nbsp;&raquo;', 'AA< »'],
  ['&amp;lt;', '&lt;'],
  [
    '&#0; &#1114112; &copy; &frac12; &constructor; & &;',
    '&#0; &#1114112; &copy; &frac12; &constructor; & &;',
  ],
])('decodes %s', (text, decoded) => expect(decodeHtmlEntities(text)).toBe(decoded));

// Hidden elements are matched by their whole name: "script" loses its content, "scripts" keeps it.
// An unclosed script or comment hides nothing.
test.each([
  ['<p>One</p><p> </p><p></p>\n<p>Two</p>', 'One\nTwo'],
  ['<table><tr><td>A</td><td>B</td></tr></table>', 'A\nB'],
  ['a<br>b<BR />c', 'a\nb\nc'],
  ['<head><title>T</title></head>x<script>1<2</script >y', 'x y'],
  ['<script>code', 'code'],
  ['<header>H</header><scripts>S</scripts>', 'H S'],
  ['a<!-- <b> --->b<!-->c<!-- > -->d<!-- e', 'a b c d<!-- e'],
  ['1 <> 2 < 3 > 4', '1 <> 2 < 3 > 4'],
  ['<i title="1 > 0">a</i> <b', 'a <b'],
  ['&lt;b&gt;', '<b>'],
  [
    'Num&eacute;ro de suivi &rarr; Sendungs&shy;nummer&#847;&zwnj;&nbsp;&#8199;',
    'Numéro de suivi → Sendungsnummer',
  ],
  ['a\u00a0 \u200bb\t\n \n c', 'a b\nc'],
])('reads %s', (html, text) => expect(htmlToPlainText(html)).toBe(text));

test('finds the links with their visible texts', () => {
  const html = `
    <a href="https://a.example/?x=1&amp;y=2"> One <b>link</b><br>here</a>
    <a>none</a> <a href="">empty</a> <abbr href=x>no</abbr>
    <A class=x data-href='first' href='second'>data</A > <a href=bare>bare <a href="c">open`;
  // Links without an address are left out. The "bare" link ends where the next one begins, and the
  // last one at the end of the message.
  expect(extractAnchors(html)).toEqual([
    { href: 'https://a.example/?x=1&y=2', text: 'One link here' },
    { href: 'second', text: 'data' },
    { href: 'bare', text: 'bare' },
    { href: 'c', text: 'open' },
  ]);
  // The limit counts only links with an address: 500 of these 1000 have one, and 400 are returned.
  expect(extractAnchors('<a>0</a><a href=x>1</a>'.repeat(500))).toHaveLength(400);
  expect(extractAnchors('<a href=x>1</a>'.repeat(5), 2)).toHaveLength(2);
});

test.each([
  ...[
    '<',
    '<a ',
    '<a href="',
    '<a href=x>',
    '<script',
    '<style>',
    '<!--',
    '</a ',
    '<br ',
    '&#x1',
    '<>',
    ' \n',
  ],
  ...['<a href=x>1</a>', '</script', '<title></title'],
])('stays fast with a long message of %j', (piece) => {
  // A piece of 15 characters is repeated 10,000 times; repeat drops any fraction.
  const html = piece.repeat(150_000 / piece.length);
  const work = measureWork(() => {
    htmlToPlainText(html);
    extractAnchors(html);
    // Puts the pieces where attributes are read, which the two calls above may never reach.
    extractAnchors(`<a ${html}>x</a>`);
  });
  expect(work).toBeLessThan(1000);
});

// The host follows the last "@" of the authority, but an "@" after "#" doesn't count.
test.each([
  ['https://user:p@ss@WWW.Shop.example.:8443/x?y', 'www.shop.example'],
  [' ftp://a.example#b@c ', 'a.example'],
  ['https://[2001:DB8::1]:443/', '[2001:db8::1]'],
  ['https://[2001', undefined],
  ['mailto:a@b.example', undefined],
  ['www.shop.example', undefined],
  ['file:///etc', undefined],
  ['https://user@/x', undefined],
])('the host of %s is %s', (url, host) => expect(getUrlHost(url)).toBe(host));

// Known double endings such as "co.uk" keep three labels. Otherwise the last two remain, even for
// "co.xx" or an IP address.
test.each([
  ['a.b.shop.co.uk', 'shop.co.uk'],
  ['a.shop.com.au', 'shop.com.au'],
  ['co.uk', 'co.uk'],
  ['a.shop.co.xx', 'co.xx'],
  ['WWW.Shop.Example.', 'shop.example'],
  ['localhost', 'localhost'],
  ['', ''],
  ['192.168.0.1', '0.1'],
])('the registered domain of %s is %s', (host, domain) => expect(getRegistrableDomain(host)).toBe(domain));

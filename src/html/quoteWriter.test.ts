/*
 * Checks the HTML that `processHtmlForEmail` makes of a message to be quoted: its nesting, its
 * styles, its hidden parts and its blanks. The tables compare exact output for small inputs. After
 * them, random tag soup is placed inside a page to see that it leaves the surrounding elements
 * alone, and very long repetitive messages limit the work. Several tests also process a quote a
 * second time and expect no change.
 */
import { expect, test } from 'vitest';
import { createDice } from '@/testing/dice';
import { measureWork } from '@/testing/measureWork';
import { readPage } from '@/testing/readPage';
import { processHtmlForEmail } from './quotedHtml';

/**
 * What a picture gets when its own style sets no `max-width`.
 */
const WIDTH = 'max-width:100%;height:auto;';

// Closing tags without a partner disappear, and missing ones are added. A `<td>` outside a table
// is dropped but its text stays. The two body rows belong together: a body becomes a `<div>` only
// where direction, colours or the like remain to be carried, and `lang` with a zero margin leaves
// nothing.
test.each([
  ['a<form><input></form>b<form>c', 'abc'],
  ['<p onclick=a()>b</p><iframe src=x>c</iframe>', '<p>b</p>'],
  ['</blockquote></div><div>a', '<div>a</div>'],
  ['<ul><li><div>a<li>b</div></ul>c', '<ul><li><div>a</div></li><li>b</li></ul>c'],
  [
    '<td>a</td><table><td>b<div>c</td><tr><td>d</table>e',
    'a<table><td>b<div>c</div></td><tr><td>d</td></tr></table>e',
  ],
  ['<table><tr><td></div>a</td></tr></table></table>', '<table><tr><td>a</td></tr></table>'],
  ['<h1>a<h2>b</h1>c</h2>', '<h1>a</h1><h2>b</h2>c'],
  ['<p>a<div>b</div></p>', '<p>a</p><div>b</div>'],
  ['<html><head><title>a</title></head><body lang=de style="margin:0">b</body></html>', 'b'],
  [
    '<style>body{background:#111}body i{color:red}</style><body dir=rtl text=white>a<i>b</i></div>c</body>',
    '<div dir="rtl" style="color:white;background:#111;">a<i style="color:red;">b</i>c</div>',
  ],
  ['a<!--[if mso]>b<![endif]--><select><option>c</select><svg><text>d</svg>', 'a'],
  [
    '<b class="x gmail_quote" id=y data-z=1 onclick=a() title="t">a</b>',
    '<b title="t" class="gmail_quote">a</b>',
  ],
])('%s is quoted as %s', (html, quoted) => expect(processHtmlForEmail(html)).toBe(quoted));

// The rows follow the cascade. `p.a` is more specific than `p`, so blue wins, and the inline
// margin of 1px replaces the 0 from the sheet. `#i p` needs a paragraph inside `#i`, so it doesn't
// match the paragraph that has this id itself, not even with `!important`. In the last row, the
// semicolon within quotes must not end the declaration.
test.each([
  ['.z{display:none}', '<div class=z>a<p>b</p></div>c', 'c'],
  [
    'p{color:red} p.a{color:blue;margin:0}',
    '<p class=a style="margin:1px">b</p>',
    '<p style="color:blue;margin:1px;">b</p>',
  ],
  [
    '#i p{color:red!important}p{color:blue}',
    '<p id=i style="color:green">b<p>c',
    '<p style="color:green;">b</p><p style="color:blue;">c</p>',
  ],
  [
    'div > b,td b{color:red}',
    '<div><b>c</b><i><b>d</b></i></div>',
    '<div><b style="color:red;">c</b><i><b>d</b></i></div>',
  ],
  [
    '@font-face{src:url(a)}@media print{b{color:red}}/*b{color:red}*/b:hover,b{top:0}',
    '<b>c</b>',
    '<b>c</b>',
  ],
  [
    '@import "a";b{background:url(//a)}b{font-family:"A;B"}',
    '<b>c</b>',
    '<b style="font-family:&quot;A;B&quot;;">c</b>',
  ],
])('the style sheet %s is applied to %s', (css, html, quoted) =>
  expect(processHtmlForEmail(`<style>${css}</style>${html}`)).toBe(quoted),
);

// A declaration is dropped on its own, and its neighbours stay. Some are reduced instead: a
// background with a picture keeps only its colour, and a gradient its first colour. The escape
// `\72 ed` spells "red" in CSS, yet the declaration goes. Of two valid font sizes, the later one
// remains.
test.each([
  ['position:fixed;top:0;color:red', 'color:red;'],
  ['margin:0 0 -9px;margin-top:-1em;padding:1px', 'padding:1px;'],
  ['background:url(http://a);width:expression(a());color:\\72 ed', ''],
  ['background:#123 url(http://a) top;color:#fff', 'background-color:#123;color:#fff;'],
  ['background-image:linear-gradient(90deg,rgb(1,2,3),#fff)', 'background-color:rgb(1,2,3);'],
  ['font-size:1px;opacity:.01;height:9px;overflow:hidden;letter-spacing:-1em', 'height:9px;'],
  ['display:table-column;font-size:calc(0px);color:red/**/', ''],
  ['font:700 0.1vw a;font-size:.1EM;visibility:visible;display:BLOCK', 'display:BLOCK;'],
  ['font-size:x-small;font-size:85%;line-height:1', 'font-size:85%;line-height:1;'],
  ['font:0/0 a;font-family:-apple-system', 'font-family:-apple-system;'],
  ['font:bold 700 12px/1 Arial;overflow-wrap:anywhere', 'font:bold 700 12px/1 Arial;overflow-wrap:anywhere;'],
  ['color:rgb(1,2,3);transform:translateY(-9px);border:1px solid', 'color:rgb(1,2,3);border:1px solid;'],
])('of the style "%s" the quote keeps "%s"', (style, kept) => {
  // When nothing is kept, the attribute itself must go too, not stay behind empty.
  expect(processHtmlForEmail(`<i style="${style}">a</i>`)).toBe(
    kept ? `<i style="${kept}">a</i>` : '<i>a</i>',
  );
});

test('hidden content is left out, and pictures stay within the page', () => {
  // The second entry has capitals, a blank before the colon and `!important`, so comparing plain
  // strings would miss it.
  const hidden = [
    'display:none',
    'DISPLAY : None !important',
    'visibility:hidden',
    'opacity:0',
    'max-height:0px;overflow:hidden',
  ];
  // The `<div>` is never closed, so it reaches to the end of the text and takes the picture with
  // it. Only the "a" in front remains.
  for (const style of hidden)
    expect(processHtmlForEmail(`a<div style="${style}">b<img src=c>`), style).toBe('a');
  // The `hidden` attribute hides like a style does. The first picture gets `WIDTH` after its own
  // declarations, and the second has a `max-width` already and gets nothing.
  expect(
    processHtmlForEmail('<div hidden>a</div>b<img src=c style="border:0"><img src=d style="max-width:9px">'),
  ).toBe(`b<img src="c" style="border:0;${WIDTH}"><img src="d" style="max-width:9px;">`);
});

// Breaks become `<br>`, with `\r\n` counting as one. In a run of blanks the last one stays
// ordinary, so two blanks turn into a no-break space and a blank, but a single blank at the start
// of a line becomes a no-break space. `pre-line` keeps only the breaks. Text in a `<pre>` stays as
// it is, and so do breaks between the parts of a table, where a `<br>` has no place.
test.each([
  ['white-space:pre-wrap', 'a\r\n  b\n\n c  d', 'a<br>\u00a0 b<br><br>\u00a0c\u00a0 d'],
  ['white-space:PRE', '<i>a\n</i>b<b style="white-space:normal">c\nd</b>', '<i>a<br></i>b<b>c\nd</b>'],
  ['white-space:pre-line', 'a\n  b', 'a<br>  b'],
  ['white-space:pre-wrap', '<pre>\na\n b</pre>', '<pre>\na\n b</pre>'],
  [
    'white-space:pre',
    '<table>\n<tr>\n<td>a\nb</td></tr></table>',
    '<table>\n<tr>\n<td>a<br>b</td></tr></table>',
  ],
  ['color:red', 'a\n b', 'a\n b'],
])('for programs that ignore "%s", %j is written as %j', (style, text, written) => {
  const quote = processHtmlForEmail(`<style>.a{${style}}</style><div class=a>${text}</div>`);
  // Only the text matters here, so the style attributes are removed before the comparison.
  expect(quote.replace(/ style="[^"]*"/g, '')).toBe(`<div>${written}</div>`);
  // A second pass must not turn anything into another `<br>` or no-break space.
  expect(processHtmlForEmail(quote)).toBe(quote);
});

/**
 * Each name yields an opening and a closing tag, which are picked independently, so pairs rarely
 * match. `</br>` is listed because browsers read it as `<br>`.
 */
const PIECES = [
  ...[
    'div',
    'blockquote',
    'p',
    'li',
    'ul',
    'ol',
    'dd',
    'dt',
    'table',
    'tbody',
    'tr',
    'td',
    'th',
    'caption',
    'h1',
    'h3',
  ],
  ...[
    'a',
    'b',
    'i',
    'font',
    'span',
    'button',
    'select',
    'option',
    'form',
    'svg',
    'math',
    'mtext',
    'pre',
    'section',
  ],
  ...[
    'foreignObject',
    'body',
    'html',
    'center',
    'style',
    'title',
    'textarea',
    'nobr',
    'ruby',
    'rt',
    'object',
    'details',
  ],
]
  .flatMap((name) => [`<${name}>`, `</${name}>`])
  .concat(
    'a',
    ' ',
    '<br>',
    '</br>',
    '<hr>',
    '<col>',
    '<img src=x>',
    '<input>',
    '<div class=z>',
    '<!--',
    '-->',
    '<svg/>',
  );

/** More rounds, as with `SOUPS=100000`, are for changes of the writer. */
const ROUNDS = Number(process.env.SOUPS ?? 10_000);

/** Places in which a quote may stand when the reply is read. */
const PLACES = [
  ['<main><div><blockquote><div>', '</div></blockquote></div><u>x</u></main>'],
  ['<main><table><tr><td><div>', '</div></td></tr></table><u>x</u></main>'],
  ['<main><ul><li><div>', '</div></li></ul><u>x</u></main>'],
] as const;

test('no content of a quote can close an element around it', () => {
  const { pick } = createDice(3);
  for (let round = 0; round < ROUNDS; round++) {
    const html = Array.from({ length: 14 }, () => pick(PIECES)).join('');
    // The rule hides `<div class=z>`, so the soup also has parts that are left out, whose closing
    // tags may be missing or come in the wrong order.
    const quote = processHtmlForEmail(`<style>.z{display:none}</style>${html}`);
    const [before, after] = pick(PLACES);
    const elements = readPage(before + quote + after);
    // The `<u>` behind the quote works as a probe. If the quote closed `<main>`, or left an
    // element such as `<b>` open, the `<u>` would get another parent or wouldn't be the last
    // element.
    expect(elements.at(-1), `${html}\n${quote}`).toEqual({
      name: 'u',
      parent: 'main',
      text: 'x',
      attributes: {},
    });
    expect(elements.filter(({ name }) => /^(style|script|form|select|svg)$/.test(name))).toEqual([]);
    // A quote may be quoted again in the next reply, so its own output must pass through
    // unchanged.
    expect(processHtmlForEmail(quote), html).toBe(quote);
  }
});

const fill = (piece: string) => piece.repeat(500_000 / piece.length);
/**
 * A hundred rules that each need four ancestors of class `a`. Trying all combinations of ancestors
 * would be very slow in deeply nested elements.
 */
const CROWDED = '.a .a .a .a b{color:red}'.repeat(100);

// The three groups repeat tags, parts of one declaration and parts of a style sheet. The long
// declarations end with a bracket that nothing closes, so a search for its partner fails only at
// the very end. Titles show the row's number, as the texts have about half a million characters.
test.each([
  ...['<div>', '<li>', '<li><ul>', '</div>', '<b><p>', '<table><td>', '<b style="a:(">', '<i class=a>'].map(
    fill,
  ),
  ...['aaa:(', 'aaa:"', 'aaa :', 'aaa:b', 'a', ' ', '1', 'font:1', '-'].map(
    (piece) => `<b style='font:${fill(piece)}('>`,
  ),
  ...['a{}/*', 'a,', ' ', 'a ', 'a>', '@a{', '{', '.a', 'a{b:c}', '/*', '*/'].map(
    (piece) => `<style>a ${fill(piece)}b{}</style>`,
  ),
])('quotes a message with endless repetitions quickly (%#)', (html) => {
  // The crowded sheet comes first in every message, so the time for matching selectors counts in
  // the rows about tags too.
  expect(measureWork(() => processHtmlForEmail(`<style>${CROWDED}</style>${html}`))).toBeLessThan(2000);
});

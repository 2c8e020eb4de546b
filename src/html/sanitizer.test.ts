/*
 * Tests the cleaner in two ways. A table of fixed pairs pins the exact text it returns, down to
 * blanks and quotes. A random test joins markup fragments, cleans them, and lets `findHarm` judge
 * the elements that `readPage` finds in the result, so it needs no expected text. Each result is
 * then cleaned again and must stay the same. The random numbers start from a fixed seed, so a
 * failing text comes back in the next run.
 */
import { expect, test } from 'vitest';
import { readPage } from '@/testing/readPage';
import { sanitizeEmailHtml } from './sanitizer';

// The row with the double `<` shows why text is escaped too: with the form tags gone, `a<<form>b`
// would leave `a<b`, a new tag, so the first `<` becomes `&lt;`. In the unquoted
// `src=x/onerror=a()` the value runs up to the `>`, so the slash and what follows stay in `src`.
test.each([
  ['', ''],
  ['<td>a<script type=x>b</SCRIPT >c</td>', '<td>a<!-- removed script -->c</td>'],
  ['<iframe src=x>text', '<!-- removed iframe -->text'],
  ['a</object>', 'a<!-- removed object -->'],
  ['<frameset><frame></frame></frameset>', '<!-- removed frameset -->'],
  ['<base href=x><link rel=stylesheet>a', '<!-- removed base --><!-- removed link -->a'],
  ['<FORM action=x><input name=a></form>', '<input name="a">'],
  [`<meta http-equiv=' Refresh ' content=0><meta name=a>`, '<!-- removed meta refresh --><meta name="a">'],
  ['<meta name=viewport content=width=10>', ''],
  [`<a onClick='x' title="on" onmouseover=y>one=1 two=2 onload</a>`, '<a title="on">one=1 two=2 onload</a>'],
  ['<img/src=x/onerror=a()>', '<img src="x/onerror=a()">'],
  ['<img/src="x"/onerror=a()/alt=b>', '<img src="x">'],
  ['<img src=x on onclick=""error=a()>', '<img src="x" on error="a()">'],
  ['<scr onx=""ipt>a()</scr onx=""ipt>', '<scr ipt>a()</scr>'],
  ['<IMAGE name=createElement src=a><portal src=b></portal>', '<image src="a"><!-- removed portal -->'],
  [`<td nowrap title='"' x"=1 a\n= b>`, '<td nowrap title="&quot;" a="b">'],
  ['<svg><path d="m0 0"/><PATH d=m /></svg>', '<svg><path d="m0 0"/><path d="m" /></svg>'],
  ['<p ALIGN="left" Style="color:red">', '<p align="left" style="color:red">'],
  ['<a href="b" ping="c"><b"c>d</b"c>', '<a href="b">d'],
  ['<p contenteditable="true">a<input autofocus>', '<p>a<input>'],
  ['<img src="a" loading="lazy">', '<img src="a">'],
  ['<video src="a" AutoPlay muted>', '<video src="a" autoplay muted>'],
  ['<a href="java&#x09;script:a()">', '<a href="#">'],
  [`<a href=java&Tab;script&colon;a()><a href=' vbscript:a'>`, '<a href="#"><a href="#">'],
  [
    '<a xlink:href="data:text/html,x"><a href="data:image/png,x">',
    '<a xlink:href="#"><a href="data:image/png,x">',
  ],
  [
    '<img src="//a.example/b"><td background=//a.example>',
    '<img src="https://a.example/b"><td background="https://a.example">',
  ],
  ['<img srcset="//a 1x, //b 2x,//c//d">', '<img srcset="https://a 1x, https://b 2x,https://c//d">'],
  ['1 < 2 <3 <> <é <b', '1 &lt; 2 &lt;3 &lt;> &lt;é &lt;b'],
  [
    '<!DOCTYPE html><!-- a --><p style="color:red">$1 $& $`</p>',
    '<!DOCTYPE html><!-- a --><p style="color:red">$1 $& $`</p>',
  ],
  ['<!--[if mso]><b><![endif]--><?xml ?>', '<!--[if mso]>&lt;b>&lt;![endif]-->'],
  ['<style><!-- a{} @media (9px<width){} --></style>', '<style> a{} @media (9px< width){} --></style>'],
  ['a<<form>b</form><a title="</title><b>">', 'a&lt;b<a title="&lt;/title&gt;&lt;b&gt;">'],
  ['<title>a</title><style>p{}', '<title>a</title>p{}'],
  [`<p( ${'a '.repeat(501)}onclick=b()>c</p>`, 'c</p>'],
  [`<style ${'a '.repeat(501)}>c</style>d`, '<!-- removed style -->d'],
  ['<xmp><b>&amp;</xmp><plaintext>a', '<pre>&lt;b&gt;&amp;amp;</pre>a'],
])('%s becomes %s', (html, clean) => expect(sanitizeEmailHtml(html)).toBe(clean));

/**
 * Anchored at both ends, so that `frame` doesn't match a longer name such as `noframes`.
 */
const FORBIDDEN =
  /^(script|iframe|frame|frameset|object|embed|applet|noembed|template|base|link|form|plaintext|portal)$/;
const ADDRESSES = /^(href|src|action|formaction|background|xlink:href|data|poster)$/;

/**
 * Finds everything that a browser could run in a page with this text, and checks that the text after it still shows.
 */
function findHarm(clean: string) {
  // Our script stands behind the cleaned text as a probe. If that text left a comment, a quoted
  // value or a raw text element open, the probe would be swallowed and not turn up as an element.
  const elements = readPage(`<div>${clean}<script id="ours"></script></div>`);
  const ours = elements.findIndex(({ attributes }) => attributes.id === 'ours');
  // The probe is skipped by its place, since its own name is forbidden. A named `img` counts as
  // harm because browsers offer it as a property of `document`, where `createElement` would hide
  // the real method.
  const harm = elements.filter(({ name, attributes }, place) => {
    if (place === ours) return false;
    return (
      FORBIDDEN.test(name) ||
      Object.entries(attributes).some(
        ([key, value]) =>
          /^on[a-z]/.test(key) ||
          (name === 'img' && key === 'name') ||
          (ADDRESSES.test(key) &&
            /^(javascript|vbscript|data:text)/i.test(value.replace(/[\s\0-\x20]/g, ''))),
      )
    );
  });
  return { harm, isOursThere: ours !== -1 };
}

/**
 * Many pieces matter only by what they form together: `<scr` followed by `ipt>` is a whole script
 * tag.
 */
const PIECES = [
  ...['<', '>', '"', "'", ' ', '/', '=', '-->', '<!--', '<![CDATA[', ']]>', '<!', '<?', '`', '\n', '\f'],
  ...[
    'on',
    'error=a()',
    ' onclick=""',
    "onx=''",
    'script',
    '<image name=createElement ',
    '<portal src=x>',
    '</',
  ],
  ...[
    '<a ',
    '<svg/',
    ' src=x ',
    ' x"',
    ' xlink:href=',
    'javascript:a()',
    '&#106;avascript:a()',
    ' name=a ',
    '<IMG ',
  ],
  ...[
    '<img src=x onerror=a()>',
    '<img title="',
    "<a title='",
    '<a href=javascript:a()>',
    'onload=a ',
    'href="java&Tab;script:a"',
  ],
  ...[
    '<svg>',
    '</svg>',
    '<math>',
    '<mtext>',
    '<mglyph>',
    '<foreignObject>',
    '<desc>',
    '<annotation-xml encoding=text/html>',
  ],
  ...[
    '<style>',
    '</style>',
    '<title>',
    '</title>',
    '<textarea>',
    '</textarea>',
    '<xmp>',
    '</xmp>',
    '<noscript>',
    '</noscript>',
  ],
  ...[
    '<script>',
    '</script>',
    '<scr',
    'ipt>',
    '<iframe>',
    '</iframe>',
    '<template>',
    '</template>',
    '<form>',
    '</form>',
  ],
  ...[
    '<select>',
    '</select>',
    '<table>',
    '</table>',
    '<td>',
    '<p>',
    '</p>',
    '<br>',
    '</br>',
    '<frameset>',
    '<plaintext>',
  ],
  ...[
    '<object data=',
    '</object',
    '<meta name=viewport>',
    '<base href=x>',
    '<link ',
    '\0',
    '&lt;',
    '<body onload=a>',
  ],
];

/** More rounds, as with `SOUPS=100000`, are for changes of the cleaner. */
const ROUNDS = Number(process.env.SOUPS ?? 20_000);

test('leaves nothing that a browser runs in random texts, and a second cleaning changes nothing', () => {
  // Must not be 0, or each later number would be 0 as well.
  let seed = 7;
  const pick = () => {
    // Goes from 7 to 337897 and then to 1278240558. The product stays below 2 to the power of 53,
    // so it is exact.
    seed = (seed * 48_271) % 2_147_483_647;
    return PIECES[seed % PIECES.length];
  };
  // The seed runs on from round to round, so a higher number of rounds repeats the first texts and
  // then adds new ones.
  for (let round = 0; round < ROUNDS; round++) {
    const html = Array.from({ length: 12 }, pick).join('');
    const clean = sanitizeEmailHtml(html);
    // The text is passed as the message, so that a failure shows which input caused it.
    expect(findHarm(clean), html).toEqual({ harm: [], isOursThere: true });
    expect(sanitizeEmailHtml(clean), html).toBe(clean);
  }
});

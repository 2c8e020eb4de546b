/*
 * Pins down which parts of an HTML text become links and how long the search may take. Each row of
 * the table gives a text and the exact result, so the text around an address is compared too. Rows
 * whose two sides are equal are texts that must stay as they are. The last test feeds in long
 * repetitive texts, where rescanning from each position would take quadratic time.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { linkifyPlainTextUrls } from './linkify';

/**
 * The style is written out here instead of taken from `LINK_STYLE`, so a changed look makes these
 * rows fail. The second argument is needed where target and shown text differ: an added scheme, or
 * line breaks that the target loses and the text shows as `<br/>`.
 */
const link = (href: string, text = href) =>
  `<a href="${href}" style="color:#5383EC;text-decoration:underline;">${text}</a>`;

// The capitals decide two similar rows. In "done.In" only the last label starts with a capital,
// which reads as a new sentence, while in "Example.Com" both do, so it is linked.
test.each([
  ['See example.com.', `See ${link('https://example.com', 'example.com')}.`],
  ['(https://a.example/b)', `(${link('https://a.example/b')})`],
  ['HTTP://A.example?b=1&amp;c=2;', `${link('HTTP://A.example?b=1&amp;c=2')};`],
  ['http://a.example/&amp;', link('http://a.example/&amp;')],
  [
    '&lt;https://a.example/b&gt; "https://a.example"',
    `&lt;${link('https://a.example/b')}&gt; "${link('https://a.example')}"`,
  ],
  [
    'https://a.example/b\r\n/c\n?d next',
    `${link('https://a.example/b/c?d', 'https://a.example/b<br/>/c<br/>?d')} next`,
  ],
  ['https://a.example/b\n&gt; next', `${link('https://a.example/b')}\n&gt; next`],
  [
    'Ann.Lee+x@mail.example.org, hi',
    `${link('mailto:Ann.Lee+x@mail.example.org', 'Ann.Lee+x@mail.example.org')}, hi`,
  ],
  ['www.shop.museum/a', link('https://www.shop.museum/a', 'www.shop.museum/a')],
  ['www.müller.de', link('https://www.müller.de', 'www.müller.de')],
  ['jörg@müller.de', link('mailto:jörg@müller.de', 'jörg@müller.de')],
  ['www.m&uuml;ller.de j&ouml;rg@a.example', 'www.m&uuml;ller.de j&ouml;rg@a.example'],
  ['Mail:&#160;a@b.example', `Mail:&#160;${link('mailto:a@b.example', 'a@b.example')}`],
  ['It is done.In May we go', 'It is done.In May we go'],
  ['Example.Com', link('https://Example.Com', 'Example.Com')],
  ['(https://a.example/b_(c))', `(${link('https://a.example/b_(c)')})`],
  ['“https://a.example”', `“${link('https://a.example')}”`],
  ['https://a.example/b。', `${link('https://a.example/b')}。`],
  ['bbc.co.uk!', `${link('https://bbc.co.uk', 'bbc.co.uk')}!`],
  ['note.txt 1.5 e.g. ann@host a.comx x.com_', 'note.txt 1.5 e.g. ann@host a.comx x.com_'],
  [
    '<a href=x>b.com <b>c.com</b></a> <i title="d.com">e</i>',
    '<a href=x>b.com <b>c.com</b></a> <i title="d.com">e</i>',
  ],
  ['<style>@import url(https://a.example)</style>', '<style>@import url(https://a.example)</style>'],
  [
    '</a><p>https://a.example/"onmouseover="b()</p>',
    `</a><p>${link('https://a.example/')}"onmouseover="b()</p>`,
  ],
  [`https://a.example/$&$'`, link(`https://a.example/$&$'`)],
])('%s', (html, linked) => expect(linkifyPlainTextUrls(html)).toBe(linked));

test.each(['a', '.', 'a.', 'a@', 'a@a.', 'http://', 'https://a.b/', 'www.', '&', 'a.com/', '.com', '%'])(
  'handles a long text of %j quickly',
  (piece) => {
    // The leading "a.com " gets the text past the quick `HINT` check, without which a run of plain
    // letters would return at once. The final "x" follows the run directly, so a pattern tied to
    // the end of a word can't simply match the run.
    const html = `a.com ${piece.repeat(1_000_000 / piece.length)}x`;
    expect(measureWork(() => linkifyPlainTextUrls(html))).toBeLessThan(2000);
  },
);

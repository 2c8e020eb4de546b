/*
 * Checks the HTML that quotes a message in a reply or a forward, and the previews of both. The
 * quotes are compared as plain text, which covers wording and escaping, and the reply's also as a
 * list of elements with their parents, which covers structure. The last test looks for inlined
 * styles.
 */
import { expect, test } from 'vitest';
import { htmlToPlainText } from '@/html/htmlText';
import { readPage } from '@/testing/readPage';
import { mobileGenerateBlockquote, mobileGenerateForward, safeFormatDate } from './quotedMessage';
import { mobileBuildForwardQuotePreviewHtml, mobileBuildReplyQuotePreviewHtml } from './quotePreview';

/**
 * Without a zone the text is read as local time, and `safeFormatDate` uses local getters, so the
 * expected strings hold in every time zone.
 */
const date = '2024-03-05T15:07:00';
const from = { name: 'Ann & <Co>', address: 'ann@shop.example' };

test.each([
  [date, 'Tue, Mar 5, 2024 at 3:07 PM'],
  ['2024-09-01T00:00:00', 'Sun, Sep 1, 2024 at 12:00 AM'],
])('%s is the date %s', (text, shown) => expect(safeFormatDate(text)).toBe(shown));

test('a reply quotes the body, clean and without the document around it', () => {
  // `$&` would turn into the matched text if the body were ever passed as a replacement string.
  // The stray `</div>` must not close the quote's own wrapper.
  const html = `<!doctype html><html><head><title>T</title></head><body onload=a()><p>$& b</p></div>
    <img src="https://a.example/pixel.gif" width=1><script>c()</script></body></html>`;
  const quote = mobileGenerateBlockquote({ from, date, html });
  expect(htmlToPlainText(quote)).toBe(
    'On Tue, Mar 5, 2024 at 3:07 PM\nAnn & <Co> <ann@shop.example>\nwrote:\n$& b',
  );
  // Drops the root and the children of `html`, so the list starts at `main`.
  const elements = readPage(`<main>${quote}</main>`).filter(({ parent }) => parent !== 'html' && parent);
  expect(elements.map(({ name, parent, attributes }) => [parent, name, attributes.class])).toEqual([
    ['body', 'main', undefined],
    ['main', 'div', 'gmail_quote'],
    ['div', 'div', 'gmail_attr'],
    ['div', 'blockquote', 'gmail_quote'],
    ['blockquote', 'div', undefined],
    ['div', 'p', undefined],
  ]);
});

test('a forward says who wrote what to whom', () => {
  // The second name equals its address and is shown once; the empty recipient gets the fallback
  // address.
  const forward = mobileGenerateForward({
    from: { address: 'ann@shop.example' },
    to: [{ name: 'Bo', address: 'bo@a.example' }, { name: 'cy@a.example', address: 'cy@a.example' }, {}],
    subject: 'Re:',
    date,
    html: '<style>p{}</style>b',
  });
  expect(forward).toMatch(/^<br\/><br\/><div dir="ltr">/);
  expect(htmlToPlainText(forward).split('\n')).toEqual([
    '---------- Forwarded message ---------',
    'From: <ann@shop.example>',
    'Date: Tue, Mar 5, 2024 at 3:07 PM',
    'Subject: No subject',
    'To: Bo <bo@a.example>, <cy@a.example>, <recipient@unknown.example>',
    'b',
  ]);
});

test('the composer shows a quote as it is sent', () => {
  const html =
    '<html><head><style>p{color:red}</style></head><body><p onclick=a()>b</p><form>c</form></body></html>';
  const previews = [
    mobileBuildReplyQuotePreviewHtml({ from, date, html }),
    mobileBuildForwardQuotePreviewHtml({ from, date, html }),
  ];
  for (const preview of previews) {
    const elements = readPage(preview);
    expect(elements.filter(({ name }) => name === 'style')).toHaveLength(1);
    // With `p` as the last element no form follows it, and the rule from the style sheet has
    // become its attribute.
    expect(elements.at(-1)).toMatchObject({ name: 'p', text: 'b', attributes: { style: 'color:red;' } });
  }
});

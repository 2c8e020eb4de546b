/*
 * Checks that edits to a signature's plain text reach its HTML with the markup around them intact,
 * and that `changeText` returns null where this can't be done. The first table changes one
 * realistic card, the second uses small snippets for single rules, and the last covers
 * `writeSignature`.
 */
import { expect, test } from 'vitest';
import { signatureHtmlToPlainText } from '../signatureText';
import { writeSignature } from '../writeSignature';
import { changeText } from './changeText';

const CARD =
  '<table><tr><td><img src="https://acme.example/logo.png"></td><td>' +
  '<div style="color:#c00"><b>Ann Lee</b>, Acme &amp; Co</div>' +
  '<div>Tel <a href="tel:+15550100199">+1 555 010 0199</a></div>' +
  '<div><a href="https://www.acme.example/">acme.example</a></div></td></tr></table>';

// Each row gives a part of the plain text and its replacement, then the HTML expected to change
// and its new form. The phone and address rows include the link target, which has to follow the
// text; "Our page" isn't an address, so that target stays.
test.each([
  ['one digit', '0199', '0198', 'tel:+15550100199">+1 555 010 0199', 'tel:+15550100198">+1 555 010 0198'],
  ['a name', 'Ann Lee', 'Ann & Bo', '<b>Ann Lee</b>', '<b>Ann &amp; Bo</b>'],
  ['an address', 'acme.ex', 'acme-lab.ex', 'acme.example/">acme.ex', 'acme-lab.example/">acme-lab.ex'],
  ['the text of a link', 'acme.example', 'Our page', '>acme.example</a>', '>Our page</a>'],
  [
    'a word behind a link',
    'acme.example',
    'acme.example (shop)',
    '</a></div></td>',
    '</a> (shop)</div></td>',
  ],
  [
    'a removed line',
    '\nacme.example',
    '',
    CARD.slice(CARD.lastIndexOf('<div>'), CARD.indexOf('</td></tr>')),
    '',
  ],
  ['a new line', 'Co\n', 'Co\nSales\n', 'Co</div>', 'Co</div><div style="color:#c00">Sales</div>'],
  ['a first line', 'Ann Lee', 'Best regards,\nAnn Lee', '<table>', '<p>Best regards,</p><table>'],
])('%s is changed without touching the rest', (_, before, after, html, changed) => {
  // Without the check that `before` occurs, `replace` would leave the text as it is and the row
  // would test nothing.
  const text = signatureHtmlToPlainText(CARD);
  expect(text).toContain(before);
  expect(changeText(CARD, text.replace(before, after))).toBe(CARD.replace(html, changed));
});

// Null marks an edit that can't be shown in the HTML. In the last row the blank line comes from
// the closing `</div>`, so there are no characters to remove and the text would stay the same.
test.each([
  ['a picture gets its first words', '<img src="a.png">', 'Ann', '<p>Ann</p><img src="a.png">'],
  ['a new line between breaks', '<i>Ann<br>Lee</i>', 'Ann\nMay\nLee', '<i>Ann<br>May<br>Lee</i>'],
  [
    'a last line in a frame',
    '<div id="x">Ann<br>Lee</div>',
    'Ann\nLee\nMay',
    '<div id="x">Ann<br>Lee<br>May</div>',
  ],
  ['a last line of breaks', '<i>Ann</i><br>Lee', 'Ann', '<i>Ann</i><br>'],
  [
    'a character reference that the editor shows as it is',
    '<i>Caf&eacute;</i> 1',
    'Caf&eacute; 2',
    '<i>Caf&eacute;</i> 2',
  ],
  [
    'a blank line alone',
    '<p><i>Ann</i></p><p>Lee</p>',
    'Ann\n\nLee',
    '<p><i>Ann</i></p><p><br></p><p>Lee</p>',
  ],
  ['a new line can’t follow one that ends only with a line feed', '<b>Ann</b>\nLee', 'Ann\nMay\nLee', null],
  [
    'a blank line that comes from the layout can’t be removed',
    '<div><p>Ann</p></div><i>Lee</i>',
    'Ann\nLee',
    null,
  ],
])('%s', (_, html, text, changed) => expect(changeText(html, text)).toBe(changed));

// Unstyled paragraphs and an empty signature end up as one plain paragraph, while a `style`
// attribute survives.
test.each([
  ['<p>Ann &amp; Bo</p><P>1<br />2</P>', '<p>new</p>'],
  ['', '<p>new</p>'],
  ['<p style="color:red">Ann</p>', '<p style="color:red">new</p>'],
  ['<p>Caf&eacute; Ann</p>', '<p>new</p>'],
])('a new text for %s is stored as %s', (before, html) => expect(writeSignature(before, 'new')).toBe(html));

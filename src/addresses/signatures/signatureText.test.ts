/*
 * Checks the conversion between typed text and stored HTML in both directions.
 */
import { expect, test } from 'vitest';
import { plainTextToHtml, signatureHtmlToPlainText } from './signatureText';

// The third value is given only where the text does not come back as typed. An empty line is
// stored as `<p><br></p>`, whose two tags each give a line break when read.
test.each([
  ['Best regards,\n\nAnn & <Co>', '<p>Best regards,</p><p><br></p><p>Ann &amp; &lt;Co&gt;</p>', undefined],
  ['&lt; &amp;nbsp;', '<p>&amp;lt; &amp;amp;nbsp;</p>', undefined],
  ['A\n\n\nB', '<p>A</p><p><br></p><p><br></p><p>B</p>', 'A\n\nB'],
  ['\n\nA', '<p><br></p><p><br></p><p>A</p>', 'A'],
  [' ', '<p> </p>', ''],
])('the text %j is stored as %s', (text, html, readAgain = text) => {
  expect(plainTextToHtml(text)).toBe(html);
  expect(signatureHtmlToPlainText(html)).toBe(readAgain);
});

// Tags are matched in either case, and a reference the reader doesn't know, such as `&copy;`,
// stays as written.
test.each([
  ['<DIV>One</DIV><div>Two</div><br />Three', 'One\nTwo\n\nThree'],
  ['<p>a&nbsp;b &copy; <b style="x">c</b></p>', 'a b &copy; c'],
])('the HTML %s is shown as %j', (html, text) => {
  expect(signatureHtmlToPlainText(html)).toBe(text);
});

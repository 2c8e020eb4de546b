/*
 * Compares HTML from the assistant with what is left of it after cleaning, and then with what goes
 * into the letter.
 */
import { expect, test } from 'vitest';
import { cleanAssistantHtml, prepareForLetter } from './assistantHtml';

test.each([
  [
    'text with marks',
    '<p>Dear <b>Bob</b>,</p><ul><li>one</li></ul>',
    '<p>Dear <b>Bob</b>,</p><ul><li>one</li></ul>',
  ],
  [
    'no picture, which could report to its sender',
    '<p>Hi<img src="https://evil.example/?q=4711"></p>',
    '<p>Hi</p>',
  ],
  ['no style', '<p style="background:url(https://evil.example)" class="gmail_quote">Hi</p>', '<p>Hi</p>'],
  ['nothing hidden', '<p>Hi<span style="display:none">secret</span></p>', '<p>Hi</p>'],
  [
    'no script, form or field',
    '<form><input name="to"><button>Send</button></form><script>x</script>Hi',
    'Hi',
  ],
  [
    'none of our marks for quotes and signatures',
    '<!--vm-quote-start--><p>Hi</p><!--vm-signature-start-->',
    '<p>Hi</p>',
  ],
  [
    'links to web pages',
    '<a href="https://a.example?b&amp;c" onclick="x">A</a>',
    '<a href="https://a.example?b&amp;c">A</a>',
  ],
  ['no script in a link', '<a href="javascript:x">A</a>', '<a>A</a>'],
])('the assistant writes %s', (_case, html, expected) => {
  // The match must be exact, so a lost character fails as well as a tag too many. In the link,
  // `&amp;` must come back as it was and not be escaped twice.
  expect(cleanAssistantHtml(html)).toBe(expected);
});

test('placeholders are not bold in the letter', () => {
  // Only the opening tag before "[" is taken out by the replacement; the cleaning must then drop
  // the closing tag that lost its partner.
  expect(prepareForLetter('<p><strong>[Name]</strong>, <strong>yes</strong></p>')).toBe(
    '<p>[Name], <strong>yes</strong></p>',
  );
});

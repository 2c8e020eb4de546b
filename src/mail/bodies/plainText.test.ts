/*
 * Checks the text that is left of a message's HTML, the number of words that count as the sender's
 * own, and the work that both take on long input.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { countCleanWords, stripHtml } from './plainText';

test.each([
  ['', ''],
  ['<p>One</p>\n <p>Two</p>', 'One\nTwo'],
  ['x <blockquote>q</blockquote> y', 'x y'],
  ['<head><title>t</title></head>a<style>b</style><!-- c -->d<br />e<br class=f>g', 'a d\ne g'],
  ['&amp;lt;b&gt; &eacute;&#39;&nbsp;s', "<b> é' s"],
])('%s reads %j', (html, text) => expect(stripHtml(html)).toBe(text));

// The Japanese sentence has 15 characters without blanks and a full stop: seven pairs make seven
// words, and the last character with the stop is the eighth.
test.each([
  [undefined, 0],
  ['One two\n\nthree [four] <five>', 5],
  ['On Tue, Ann <a@b.example> wrote:\r\nSent from 🔒 Vorlix Mail, now\r\n[https://a.example/b c]', 0],
  ['On Tuesday she wrote:', 4],
  ['金曜日の八時に港で会いましょう。', 8],
  ['[https://a.example\nb]', 2],
])('%j has %i words of its own', (text, count) => expect(countCleanWords(text)).toBe(count));

test.each(['[http://', '<', 'On ', ' \n', '<blockquote>', 'Sent from 🔒 Vorlix Mail'])(
  'handles a long text of %j quickly',
  (piece) => {
    // Pieces such as '<blockquote>' open something that never closes. A search to the end from
    // each of them would cost quadratic work.
    const text = piece.repeat(500_000 / piece.length);
    expect(measureWork(() => stripHtml(text).length + countCleanWords(text))).toBeLessThan(2000);
  },
);

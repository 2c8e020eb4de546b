/*
 * Checks which text `textOfHtml` keeps, and that its work stays small on hostile input.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { textOfHtml } from './text';

test.each([
  ['<p>Hello</p><p>there</p>', 'Hello there'],
  ['a &amp; b &lt;c&gt; &unknown;', 'a & b <c> &unknown;'],
  ['<style>p{}</style><script>x<1</script>seen', 'seen'],
  ['<!-- a > b -->seen', 'seen'],
  ['<!-- never closed', ''],
  ['1 < 2', '1 < 2'],
])('%s reads "%s"', (html, text) => expect(textOfHtml(html)).toBe(text));

// Neither input ever closes its markup, so searching to the end again from each "<" would take
// quadratic time.
test('a page of "<" characters alone is read quickly', () => {
  const work = measureWork(() => {
    textOfHtml('<'.repeat(150_000));
    textOfHtml('<!--'.repeat(50_000));
  });
  expect(work).toBeLessThan(500);
});

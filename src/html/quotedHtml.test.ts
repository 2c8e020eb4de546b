/*
 * Checks that elements are removed by whole name up to their real closing tag, and that the
 * composer gets no scripts.
 */
import { expect, test } from 'vitest';
import { removeElementsByTag, safeComposerWebViewHtml } from './quotedHtml';

const WIDTH = 'max-width:100%;height:auto;';

// The `>` in the quoted value doesn't end the tag.
test('an element is known by its whole name and ends where it is closed', () => {
  expect(removeElementsByTag('<format>a</format><FORM a=">">b</form x>c', 'form')).toBe(
    '<format>a</format><!-- removed form -->c',
  );
});

test.each([
  ['', ''],
  ['a<script>b</script>c<img src=x onerror=d()>', `a<!-- script removed -->c<img src="x" style="${WIDTH}" >`],
  ['a<script>b<i>c</i>', 'a<!-- script removed -->'],
])('the composer shows %s as %s', (html, safe) => expect(safeComposerWebViewHtml(html)).toBe(safe));

/*
 * Checks that the original's quote is added after a line break only if the translation has none,
 * so the reader never sees two.
 */
import { expect, test } from 'vitest';
import { joinTranslation } from './joinTranslation';

const QUOTE = '<blockquote type="cite">And you?</blockquote>';

test.each([
  ['<p>Gut.</p>', `<p>Gut.</p>\n${QUOTE}`],
  [
    '<p>Gut.</p><blockquote type="cite">Und dir?</blockquote>',
    '<p>Gut.</p><blockquote type="cite">Und dir?</blockquote>',
  ],
])('the translation %s keeps one quote', (translation, shown) => {
  expect(joinTranslation(translation, `<p>Fine.</p>${QUOTE}`)).toBe(shown);
});

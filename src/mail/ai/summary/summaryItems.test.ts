/*
 * Checks how a partly received summary is split into items, how its reading direction is found and
 * how its text is uncovered step by step. The functions are pure, so plain input and output
 * suffice.
 */
import { expect, test } from 'vitest';
import { isReadFromRight, readSummaryText, revealFurther, revealItems } from './summaryItems';

test.each([
  ['an item that is still arriving', '<ul><li>First point</li><li>Second po', ['First point', 'Second po']],
  ['entities, and nothing of an empty item', '<li>Caf&eacute; &amp; bar</li><li> </li>', ['Café & bar']],
  ['no half of a tag', '<li>Price &lt; 5 <b', ['Price < 5']],
  ['marks inside an item', '<LI class="x">One <b>two</b></LI>', ['One two']],
])('a summary shows %s', (_case, html, texts) => {
  const { items } = readSummaryText(html);
  expect(items).toEqual(texts.map((text, index) => ({ id: `item-${index}`, text })));
});

test('a summary without items is a text', () => {
  expect(readSummaryText('<p>All is well.</p>')).toEqual({ items: [], plainText: 'All is well.' });
});

// Digits, colons and spaces are no letters, so the first letter after them decides.
test.each([
  ['8:00 نلتقي يوم الجمعة', true],
  ['Dana writes: שלום', false],
])('"%s" begins on the right: %s', (text, isFromRight) => expect(isReadFromRight(text)).toBe(isFromRight));

// From 4 of 100 the step is ceil(96 × 0.08) = 8. Near the end the minimum of 4 applies, capped at
// the total.
test('a text appears bit by bit, quickly at first', () => {
  const steps = [4];
  while (steps.at(-1)! < 100) steps.push(revealFurther(steps.at(-1)!, 100));
  expect(steps.slice(0, 10)).toEqual([4, 12, 20, 27, 33, 39, 44, 49, 54, 58]);
  expect(steps.at(-1)).toBe(100);
});

// "One" uses 3 of the 5 characters, which leaves 2 for "Tw" and none for the third item.
test('items appear one after the other', () => {
  const { items } = readSummaryText('<li>One</li><li>Two</li><li>Three</li>');
  expect(revealItems(items, 5).map(({ shown }) => shown)).toEqual(['One', 'Tw']);
});

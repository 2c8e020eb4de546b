/*
 * Runs the detector over tables of sample letters, all dated alike, and checks that it finds the
 * expected cards, or none.
 */
import { expect, test } from 'vitest';
import { detectSmartCards } from './detectSmartCards';
import { OTHER_LETTERS, TELLING_LETTERS } from './testing/letters';
import { MIXED_LETTERS } from './testing/mixedLetters';
import { CLEAR_LETTERS, ORDINARY_LETTERS } from './testing/ordinaryLetters';

/**
 * Fixed, so that the input doesn't change with the day of the run.
 */
const WRITTEN_ON = '2027-02-01T09:00:00.000Z';

// Compares only the fields that a sample lists; further fields on a found card don't fail the
// test.
test.each([...TELLING_LETTERS, ...CLEAR_LETTERS])('finds $about', ({ subject, html, cards }) =>
  expect(detectSmartCards({ subject, html, date: WRITTEN_ON })).toMatchObject(cards),
);

test.each([...OTHER_LETTERS, ...ORDINARY_LETTERS])('finds nothing in $about', ({ subject, html }) =>
  expect(detectSmartCards({ subject, html, date: WRITTEN_ON })).toEqual([]),
);

test.each(MIXED_LETTERS)('tells the one that is meant from $about', ({ subject, html, cards }) => {
  const found = detectSmartCards({ subject, html, date: WRITTEN_ON });
  expect(found).toMatchObject(cards);
  expect(found).toHaveLength(cards.length);
});

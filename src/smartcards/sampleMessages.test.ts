/*
 * Runs every sample message through detectSmartCards in three tables: messages whose cards are
 * stated, messages that must give an empty list, and mixed ones, for which the number of cards is
 * checked as well.
 */
import { expect, test } from 'vitest';
import { detectSmartCards } from './detectSmartCards';
import { MIXED_MESSAGES } from './testing/mixedMessages';
import { CLEAR_MESSAGES, ORDINARY_MESSAGES } from './testing/ordinaryMessages';
import { OTHER_MESSAGES, TELLING_MESSAGES } from './testing/sampleMessages';

const WRITTEN_ON = '2027-02-01T09:00:00.000Z';

test.each([...TELLING_MESSAGES, ...CLEAR_MESSAGES])('finds $about', ({ subject, html, cards }) =>
  expect(detectSmartCards({ subject, html, date: WRITTEN_ON })).toMatchObject(cards),
);

test.each([...OTHER_MESSAGES, ...ORDINARY_MESSAGES])('finds nothing in $about', ({ subject, html }) =>
  expect(detectSmartCards({ subject, html, date: WRITTEN_ON })).toEqual([]),
);

test.each(MIXED_MESSAGES)('finds only the right card in $about', ({ subject, html, cards }) => {
  const found = detectSmartCards({ subject, html, date: WRITTEN_ON });
  expect(found).toMatchObject(cards);
  // A sample whose list of cards is empty thus demands that nothing is found.
  expect(found).toHaveLength(cards.length);
});

import { detectSmartCards } from '@/smartcards/detectSmartCards';
import { TELLING_LETTERS } from '@/smartcards/testing/letters';
import { besideParsing } from '../besideParsing';
import { NEWSLETTER } from '../besideSanitizing';
import type { Line } from '../measure';

const LENGTH = 200_000;

/** A booking with all the advertising around it. */
export const line: Line = {
  title: 'Finding the cards of a booking of 200 KB',
  async measure() {
    const { subject, html } = TELLING_LETTERS[0]!;
    const letter = { subject, html: (html + NEWSLETTER).slice(0, LENGTH), date: Date.now() };
    return besideParsing(letter, () => detectSmartCards(letter));
  },
};

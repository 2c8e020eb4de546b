/*
 * Times the search for smart cards in one long message, the first of the samples, against parsing
 * that message from JSON.
 */
import { detectSmartCards } from '@/smartcards/detectSmartCards';
import { TELLING_MESSAGES } from '@/smartcards/testing/sampleMessages';
import { besideParsing } from '../besideParsing';
import { NEWSLETTER } from '../besideSanitizing';
import type { Line } from '../measure';

const LENGTH = 200_000;

/** A booking with all the advertising around it. */
export const line: Line = {
  title: 'Finding the cards of a booking of 200 KB',
  async measure() {
    const { subject, html } = TELLING_MESSAGES[0]!;
    // The booking comes first and the newsletter fills the rest, so the cut at 200,000 characters
    // falls into the advertising and may split a tag.
    const message = { subject, html: (html + NEWSLETTER).slice(0, LENGTH), date: Date.now() };
    return besideParsing(message, () => detectSmartCards(message));
  },
};

import type { LetterCommand } from '../events';
import type { Letter } from '../letter';

/** The letter after an event, and what is to be done, in this order. */
export type Step = [Letter, ...LetterCommand[]];

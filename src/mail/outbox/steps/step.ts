import type { LetterCommand } from '../events';
import type { Letter } from '../letter';

/** The letter after an event, and the commands for its runner, in their order. */
export type Step = [Letter, ...LetterCommand[]];

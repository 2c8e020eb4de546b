/*
 * Measures the plain case, the newsletter itself, so its result has no multiple.
 */
import { cleaningLine, NEWSLETTER } from '../besideSanitizing';

export const line = cleaningLine('Cleaning a newsletter of 1 MB', NEWSLETTER);

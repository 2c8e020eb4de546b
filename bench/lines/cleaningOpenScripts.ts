/*
 * Measures 125,000 starts of a script tag, none of which has its closing bracket.
 */
import { hostileLine } from '../besideSanitizing';

export const line = hostileLine('<script ');

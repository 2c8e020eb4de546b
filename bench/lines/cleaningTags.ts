/*
 * Measures a text of nothing but tags, 142,858 empty pairs.
 */
import { hostileLine } from '../besideSanitizing';

export const line = hostileLine('<b></b>');

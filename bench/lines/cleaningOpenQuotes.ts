/*
 * Measures attribute values that swallow tags, as each quote is closed only by that of the next
 * piece.
 */
import { hostileLine } from '../besideSanitizing';

export const line = hostileLine('<a title=">');

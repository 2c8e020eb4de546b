/**
 * Builds the subject of an answer: it puts the prefix before the trimmed subject unless one is
 * there already, and cuts the result at 512 UTF-16 units.
 */
const LONGEST_SUBJECT = 512;
const EMPTY_SUBJECTS = new Set(['(No subject)', 'No subject']);

function lead(prefix: string, known: RegExp, subject = ''): string {
  const text = subject.trim();
  // A placeholder counts as empty, so "(No subject)" becomes just "Re:" once trimEnd has dropped
  // the space.
  const led = known.test(text) ? text : `${prefix} ${EMPTY_SUBJECTS.has(text) ? '' : text}`;
  return led.trimEnd().slice(0, LONGEST_SUBJECT);
}

export const getMobileReplySubject = (subject?: string): string => lead('Re:', /^re\s*:/i, subject);
export const getMobileForwardSubject = (subject?: string): string => lead('Fwd:', /^fwd?\s*:/i, subject);

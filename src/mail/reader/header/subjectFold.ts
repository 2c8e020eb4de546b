export const SUBJECT_LINE_HEIGHT = 35;
export const FOLDED_LINES = 3;
export const FOLDED_HEIGHT = FOLDED_LINES * SUBJECT_LINE_HEIGHT;
/** A longer subject scrolls within this height. */
const TALLEST = 232;

export const isSubjectLong = (fullHeight: number): boolean =>
  Math.ceil(fullHeight / SUBJECT_LINE_HEIGHT) > FOLDED_LINES;

export const getUnfoldedHeight = (fullHeight: number): number => Math.min(fullHeight, TALLEST);

/** The lock tells mail that only its recipients can read. Nobody else can put it there. */
export function getShownSubject(subject: string, encryptionType: string | null | undefined): string {
  const text = subject.replace(/^(?:\s|🔐)+/u, '').trimEnd();
  return text && encryptionType === 'v2v' ? `🔐 ${text}` : text;
}

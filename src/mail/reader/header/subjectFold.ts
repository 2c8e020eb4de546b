export const SUBJECT_LINE_HEIGHT = 35;
export const FOLDED_LINES = 3;
export const FOLDED_HEIGHT = FOLDED_LINES * SUBJECT_LINE_HEIGHT;
/** The greatest height of an unfolded subject. A longer one scrolls. */
const TALLEST = 232;

export const isSubjectLong = (fullHeight: number): boolean =>
  Math.ceil(fullHeight / SUBJECT_LINE_HEIGHT) > FOLDED_LINES;

export const getUnfoldedHeight = (fullHeight: number): number => Math.min(fullHeight, TALLEST);

/** Puts a lock before the subject of user-to-user mail. Locks that the sender wrote are removed. */
export function getShownSubject(subject: string, encryptionType: string | null | undefined): string {
  const text = subject.replace(/^(?:\s|🔐)+/u, '').trimEnd();
  return text && encryptionType === 'v2v' ? `🔐 ${text}` : text;
}

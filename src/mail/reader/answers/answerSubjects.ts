/**
 * Builds answer subjects by trimming, adding a prefix unless one is present, and cutting to the
 * maximum length.
 */
const MAX_LENGTH = 512;
const NO_SUBJECTS: ReadonlySet<string> = new Set(['(No subject)', 'No subject']);

function addPrefix(prefix: string, present: RegExp, subject = ''): string {
  const own = subject.trim();
  const marked = present.test(own) ? own : `${prefix} ${NO_SUBJECTS.has(own) ? '' : own}`;
  // A placeholder leaves "Re: ", which becomes "Re:" here.
  return marked.trimEnd().slice(0, MAX_LENGTH);
}

export const getMobileReplySubject = (subject?: string) => addPrefix('Re:', /^re\s*:/i, subject);

export const getMobileForwardSubject = (subject?: string) => addPrefix('Fwd:', /^fwd?\s*:/i, subject);

const EMPTY_SUBJECTS = new Set(['', 'Re:', 'Re: ', 'Fwd:', 'Fwd: ']);

export function normalizeSubject(subject: string | null | undefined): string {
  return !subject || EMPTY_SUBJECTS.has(subject) ? 'No subject' : subject;
}

const FORWARD_HEAD = '---------- Forwarded message ---------';

/** The preview line of a row. An encrypted message has no text of its own to show. */
export function getCurrentIntro(message: {
  intro: string;
  isMyAddress: boolean;
  encryption?: string | null;
}): string {
  switch (message.encryption) {
    case 'v2v':
      return 'Vorlix Secured message';
    case 'password':
      return message.isMyAddress
        ? 'You have sent encrypted message.'
        : 'You have received an encrypted message';
    case 'file':
      return 'Encrypted message';
    default:
      return message.intro.includes(FORWARD_HEAD) ? 'Forwarded message' : message.intro;
  }
}

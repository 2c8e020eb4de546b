/*
 * Checks the line that a row previews for each kind of encryption, and the subject shown in place
 * of an empty one.
 */
import { expect, test } from 'vitest';
import { getCurrentIntro, normalizeSubject } from './messagePreview';

test.each([
  [{ intro: 'x', isMyAddress: true, encryption: 'v2v' }, 'Vorlix Secured message'],
  [{ intro: 'x', isMyAddress: true, encryption: 'password' }, 'You have sent encrypted message.'],
  [{ intro: 'x', isMyAddress: false, encryption: 'password' }, 'You have received an encrypted message'],
  [{ intro: 'x', isMyAddress: false, encryption: 'file' }, 'Encrypted message'],
  [{ intro: 'a ---------- Forwarded message --------- b', isMyAddress: false }, 'Forwarded message'],
  [{ intro: 'Hello', isMyAddress: false }, 'Hello'],
])('%o previews as "%s"', (message, text) => expect(getCurrentIntro(message)).toBe(text));

// Empty subjects are matched whole: 'Fwd: ' with nothing after it is in the set, while 'Re: x'
// isn't and keeps its prefix.
test.each([
  [undefined, 'No subject'],
  ['Fwd: ', 'No subject'],
  ['Re: x', 'Re: x'],
])('the subject "%s" reads "%s"', (subject, text) => expect(normalizeSubject(subject)).toBe(text));

/*
 * Runs both prefixes over missing, placeholder, marked and overlong subjects. The last row counts
 * the prefix and its space towards the 512 characters: 4 + 508 and 5 + 507.
 */
import { expect, test } from 'vitest';
import { getMobileForwardSubject, getMobileReplySubject } from './answerSubjects';

test.each([
  [undefined, 'Re:', 'Fwd:'],
  ['(No subject)', 'Re:', 'Fwd:'],
  ['no subject', 'Re: no subject', 'Fwd: no subject'],
  [' RE : Hi ', 'RE : Hi', 'Fwd: RE : Hi'],
  ['fw:x', 'Re: fw:x', 'fw:x'],
  ['Reply', 'Re: Reply', 'Fwd: Reply'],
  ['a'.repeat(600), `Re: ${'a'.repeat(508)}`, `Fwd: ${'a'.repeat(507)}`],
])('%s is answered as %s and forwarded as %s', (subject, reply, forward) => {
  expect(getMobileReplySubject(subject)).toBe(reply);
  expect(getMobileForwardSubject(subject)).toBe(forward);
});

/*
 * Checks which links hold an invitation, what is read from them, and when an invitation has
 * expired.
 */
import { expect, test } from 'vitest';
import { isInvitationExpired, parseInvitationLink } from './invitationLink';

const INVITATION = { token: 'a b', address: 'noah@acme.example', expiredAt: '1900000000' };
const QUERY = '?token=+a+b&address=Noah%40ACME.example&expiredAt=1900000000';

// The fourth link has a cut-off percent sequence as its address, so that parameter is left out,
// while the later of its two tokens wins.
test.each([
  [`vorlixmail://invitation${QUERY}`, INVITATION],
  [`https://vorlix.example/app/auth/invitation/login/${QUERY}`, INVITATION],
  [`HTTPS://Mail.vorlix.example/app/auth/invitation${QUERY}#top`, INVITATION],
  [
    'vorlixmail://invitation?token=old&=x&address=%E0%A4%A&flag&token=new',
    { token: 'new', address: '', expiredAt: '' },
  ],
  [`https://vorlix.example@evil.example/app/auth/invitation${QUERY}`, null],
  [`https://vorlix.example.evil.example/app/auth/invitation${QUERY}`, null],
  [`http://vorlix.example/app/auth/invitation${QUERY}`, null],
  [`https://vorlix.example/app/auth${QUERY}`, null],
  ['', null],
])('%s holds %j', (url, expected) => {
  expect(parseInvitationLink(url)).toEqual(expected);
});

const NOW = 1_800_000_000_000;
// 1800000000 is below 1_000_000_000_000, so it counts as seconds and equals NOW: at that very
// moment the invitation has already expired.
test.each([
  ['', true],
  ['tomorrow', true],
  ['Infinity', true],
  ['1800000000', true],
  ['1800000001', false],
  [String(NOW), true],
  [String(NOW + 1), false],
])('an invitation until "%s" has expired: %s', (expiredAt, isExpired) => {
  expect(isInvitationExpired(expiredAt, NOW)).toBe(isExpired);
});

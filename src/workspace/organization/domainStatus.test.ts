/*
 * Checks how calendar days are counted, how a domain is presented, and how plan names and the
 * message for a blocked downgrade are written. The date tests set the time zone themselves,
 * because the results depend on it. The domain cases share one fixed moment and squeeze the whole
 * presentation into a single string, so each row shows everything the screen would.
 */
import { afterEach, describe, expect, test } from 'vitest';
import type { WorkspaceDomainRecord } from '../types';
import { countDaysUntil, formatWorkspaceDate } from './dates';
import { getOrganizationDomainPresentation } from './domainStatus';
import { buildScheduledDowngradeBlockedMessage, getEnterpriseTariffDisplayName } from './plans';

const zone = process.env.TZ;
afterEach(() => {
  process.env.TZ = zone;
});

describe('the days until a date', () => {
  test.each([
    ['today, late', '2026-03-05T23:59:00', 0],
    ['yesterday', '2026-03-04', -1],
    ['over the change to summer time', '2026-03-30', 25],
    ['no date', 'soon', null],
    ['a number in words', 'in room 5', null],
    ['a day that never comes', '2026-02-30', null],
    ['a month that never comes', '2026-13-05T10:00:00Z', null],
    ['nothing', undefined, null],
  ])('%s', (_case, text, days) => {
    // Berlin's clocks go forward on 29 March 2026, so from 00:30 on 5 March to midnight on 30
    // March less than 25 times 24 hours pass. The count must be 25 all the same.
    process.env.TZ = 'Europe/Berlin';
    expect(countDaysUntil(text, new Date('2026-03-05T00:30:00'))).toBe(days);
  });

  test('follow the calendar of the device', () => {
    process.env.TZ = 'America/New_York';
    const now = new Date('2026-03-04T12:00:00');
    // Midnight UTC on 5 March is 19:00 on 4 March in New York, the same day as now. The text
    // without a time names a calendar day and stays 5 March in any zone.
    expect(countDaysUntil('2026-03-05T00:00:00Z', now)).toBe(0);
    expect(formatWorkspaceDate('2026-03-05T00:00:00Z')).toBe('March 4, 2026');
    expect(formatWorkspaceDate('2026-03-05')).toBe('March 5, 2026');
  });
});

describe('a domain', () => {
  const NOW = new Date('2026-03-05T12:00:00');
  // The Date constructor carries extra days over: 30 gives day 35 of March, which is 4 April, and
  // -9 gives 24 February. The hour is later than in NOW, so a count that looked at hours instead
  // of days could be off.
  const until = (days: number) => new Date(2026, 2, 5 + days, 18).toISOString();

  // The expected text reads label/tone of the badge, subtitle, expiration label and marks, split
  // by bars. A label that is null appears as the word "null", a missing subtitle as nothing.
  test.each<[string, Partial<WorkspaceDomainRecord>, string]>([
    ['expired', { status: 'expired', acquisitionType: 'connected' }, 'Expired/danger|Expired|null|muted'],
    ['ends today', { validUntil: until(0) }, 'Expiring/danger|Valid until March 5, 2026|Expires today|renew'],
    [
      'ends tomorrow',
      { validUntil: until(1) },
      'Expiring/danger|Valid until March 6, 2026|Expires in 1 day|renew',
    ],
    [
      'in 7 days',
      { validUntil: until(7) },
      'Expiring/danger|Valid until March 12, 2026|Expires in 7 days|renew',
    ],
    [
      'in 8 days',
      { validUntil: until(8) },
      'Expiring/warning|Valid until March 13, 2026|Expires in 8 days|renew',
    ],
    [
      'in 30 days',
      { validUntil: until(30) },
      'Expiring/warning|Valid until April 4, 2026|Expires in 30 days|renew',
    ],
    ['in 31 days', { validUntil: until(31) }, 'Verified/success|Valid until April 5, 2026|null|'],
    ['ended yesterday', { validUntil: until(-1) }, 'Expired/danger|Expired|null|muted renew'],
    ['has no readable end', { validUntil: 'x' }, 'Verified/success||null|'],
    ['is connected', { acquisitionType: 'connected', validUntil: until(3) }, 'Verified/success|Active|null|'],
    [
      'of unknown origin',
      { acquisitionType: undefined, validUntil: until(-9) },
      'Verified/success|Valid until February 24, 2026|null|',
    ],
    [
      'pending',
      { status: 'pending', validUntil: until(10) },
      'Pending/neutral|DNS propagation pending|Expires in 10 days|renew',
    ],
    [
      'suspended',
      { status: 'suspended', validUntil: until(-2) },
      'Verification failed/danger|DNS records changed|null|',
    ],
    ['not verified', { status: 'ownership_verified' }, 'Verification failed/danger|Invalid domain|null|'],
  ])('%s', (_case, more, expected) => {
    // Each row changes an active, purchased domain. A key given as undefined still replaces the
    // default, which is how the row of unknown origin loses its type.
    const domain = { status: 'active', acquisitionType: 'purchased', ...more } as WorkspaceDomainRecord;
    const shown = getOrganizationDomainPresentation(domain, NOW);
    const marks = [shown.isMuted && 'muted', shown.needsRenewal && 'renew'].filter(Boolean).join(' ');
    const { badge, subtitle, expirationLabel } = shown;
    expect(`${badge.label}/${badge.tone}|${subtitle}|${expirationLabel}|${marks}`).toBe(expected);
  });
});

test('known plans have display names, others keep the service’s name', () => {
  expect([' business ', 'Enterprise Plus', '  ', null].map(getEnterpriseTariffDisplayName)).toEqual([
    ...['Business', 'Enterprise Plus'],
    ...[null, null],
  ]);
});

test('the message for a blocked downgrade names only known limits', () => {
  // Here null stands for unlimited and 0 for a feature the plan lacks.
  const plans = new Map([['standard', { aliases: 3, signatures: null, hiddenAliases: 0, storageGb: 5 }]]);
  const describeDowngrade = (tariffTitle: string, exceededLimits: string[]) =>
    buildScheduledDowngradeBlockedMessage({ tariffTitle, exceededLimits: exceededLimits as never }, plans);
  // Every object inherits "constructor", so a plain property lookup would find something for it;
  // it must be dropped. The other limits keep the order in which they were given.
  expect(describeDowngrade('standard', ['storage', 'constructor', 'hiddenAliases', 'aliases'])).toBe(
    'Scheduled downgrade to Standard is blocked — some users exceed storage (5 GB/user), Hide My Email (not in plan), aliases (3/user) limits on the new plan.',
  );
  const fallback = 'is blocked — some users exceed the new plan limits.';
  // The fallback has two causes: "seats" has no phrase, and "Other" has no entry among the plans.
  expect(describeDowngrade('standard', ['seats'])).toContain(`Standard ${fallback}`);
  expect(describeDowngrade('Other', ['storage'])).toContain(`Other ${fallback}`);
});

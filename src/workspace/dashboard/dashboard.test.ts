/*
 * Tests the pure parts of the dashboard: the alerts, the data of the three cards, the view mode
 * and the memory of dismissed alerts. Nothing is rendered; overviews are built by hand, passed to
 * the builders and compared with the expected kinds, texts and tones. A fixed current time and a
 * helper that counts days from it keep the expiry cases independent of the day on which the tests
 * run.
 */
import { describe, expect, test, vi } from 'vitest';
import type { WorkspaceOverview } from '../types';
import { buildDashboardAlerts } from './alerts';
import {
  buildDashboardDomainCardData,
  buildDashboardPlanCardData,
  buildDashboardUsersCardData,
  formatAddressCount,
  resolveDashboardViewMode,
} from './cards';
import { dismissDashboardAlert, getDismissedDashboardAlertIds, listenToDismissals } from './dismissals';

/**
 * Without an offset this is read as local time, which matches the local date built by `until`, so
 * the day counts don't depend on the machine's time zone.
 */
const NOW = new Date('2026-03-05T12:00:00');
/**
 * Month 2 is March, and days beyond its end roll over: `until(31)` is April 5. The hour is 18, so
 * `until(0)` lies six hours after `NOW`, later on the same day.
 */
const until = (days: number) => new Date(2026, 2, 5 + days, 18).toISOString();
type OverviewDomain = NonNullable<WorkspaceOverview['domains']>[number];
/**
 * An active domain without an expiry date raises no alert, so whatever a test finds comes from the
 * fields it passes in.
 */
const withDomain = (domain: Partial<OverviewDomain>): WorkspaceOverview => ({
  domains: [{ title: 'acme.example', status: 'active', ...domain }],
});

/**
 * Raises nine kinds at once. The other four can't join them, as they need a different domain
 * status, expiry date or subscription message. The last notification has an unknown type and must
 * be ignored.
 */
const EVERYTHING: WorkspaceOverview = {
  ...withDomain({ status: 'suspended', validUntil: until(3) }),
  users: { closeToStorageLimit: 1, outOfStorageLimit: 1, ghostSeats: 2 },
  subscription: {
    message: 'payment_declined',
    scheduledDowngrade: { tariffTitle: 'standard', exceededLimits: ['storage'] },
  },
  notifications: [{ type: 'workspace_deleted' }, { type: 'renew_domain_failed' }, { type: 'unheard_of' }],
};

describe('alerts', () => {
  const kinds = (overview: WorkspaceOverview, dismissedIds?: Set<string>) =>
    buildDashboardAlerts({ overview, role: 'owner', dismissedIds, now: NOW }).map(({ kind }) => kind);

  // Shows all the sorting rules: the pinned warning leads despite its priority of 0, then come the
  // critical alerts from 95 down to 73, then the warnings with 79 and 58, and last the account
  // notice.
  test('the most urgent comes first, below pinned ones', () => {
    expect(kinds(EVERYTHING)).toEqual([
      ...['workspaceDeleted', 'domainRenewalFailed', 'paymentFailed', 'mailFullyStopped'],
      ...['domainExpiring7', 'dnsNeedsUpdate', 'scheduledDowngradeBlocked', 'storageAt80', 'userInactive'],
    ]);
  });

  // Covers both sides of the 7-day limit, a date beyond the 30 days and one gone by. The last two
  // rows show that an expired status replaces the countdown, while a pending one adds a second
  // alert to it.
  test.each([
    [{ validUntil: until(0) }, ['domainExpiring7']],
    [{ validUntil: until(7) }, ['domainExpiring7']],
    [{ validUntil: until(8) }, ['domainExpiring30']],
    [{ validUntil: until(31) }, []],
    [{ validUntil: until(-1) }, []],
    [{ status: 'expired', validUntil: until(3) }, ['domainExpired']],
    [{ status: 'pending', validUntil: until(5) }, ['domainExpiring7', 'dnsPropagationPending']],
  ] as [Partial<OverviewDomain>, string[]][])('a domain %j raises %j', (domain, expected) => {
    expect(kinds(withDomain(domain))).toEqual(expected);
  });

  test('only alerts that may be closed stay closed', () => {
    // "payment-failed" is in the set on purpose: its alert isn't dismissible, so it has to
    // survive.
    const closed = new Set(['storage-at-80', 'payment-failed']);
    expect(kinds(EVERYTHING, closed)).toContain('paymentFailed');
    expect(kinds(EVERYTHING, closed)).not.toContain('storageAt80');
    expect(kinds({ subscription: { message: 'card_expires_soon' } })).toEqual([]);
  });

  test('an administrator sees all alerts, with buttons only for sections that administrators may open', () => {
    // Writes each alert as its button's target, with a plus if the payment handoff is shown. An
    // empty string therefore means an alert with neither, as an administrator gets for the
    // deletion and for the failed payment.
    const describeAlerts = (role: 'owner' | 'admin') =>
      buildDashboardAlerts({ overview: EVERYTHING, role, now: NOW }).map(
        ({ actions, showBillingHandoff }) =>
          `${actions.map(({ target }) => target)}${showBillingHandoff ? '+' : ''}`,
      );
    expect(describeAlerts('owner')).toEqual([
      ...['security', 'domain+', 'billing+', 'users+', 'domain+', 'domain', 'users', 'users', 'users'],
    ]);
    expect(describeAlerts('admin')).toEqual([
      ...['', 'domain', '', 'users', 'domain', 'domain', 'users', 'users', 'users'],
    ]);
  });

  test('a closed alert is closed for that account only', () => {
    const listener = vi.fn();
    const stop = listenToDismissals(listener);
    dismissDashboardAlert('u_olivia', 'user-inactive');
    // The repeated dismissal must not notify again, which is why the listener is expected to be
    // called once.
    dismissDashboardAlert('u_olivia', 'user-inactive');
    // Removes the listener, so that it doesn't outlive the test. The dismissal itself is still
    // there afterwards, as the next lines check.
    stop();
    expect(listener).toHaveBeenCalledOnce();
    expect([...getDismissedDashboardAlertIds('u_olivia')]).toEqual(['user-inactive']);
    expect(getDismissedDashboardAlertIds('u_adam').size).toBe(0);
  });
});

// An undefined variant stands for a card without a badge. The row for a date gone by shows that
// the countdown ends there: the card returns to "Valid until", with the domain still verified.
test.each([
  [
    { status: 'suspended', validUntil: until(3) },
    'verificationFailed',
    'DNS records changed',
    'default',
    true,
  ],
  [{ validUntil: until(0) }, 'expiringCritical', 'Expiring in 0 days', 'error', false],
  [{ validUntil: until(8) }, 'expiring', 'Expiring in 8 days', 'primary', false],
  [{ validUntil: until(-1) }, 'verified', 'Valid until March 4, 2026', 'default', false],
  [{ validUntil: 'soon' }, 'verified', 'Corporate domain', 'default', false],
  [{}, 'verified', 'Corporate domain', 'default', false],
  [{ status: 'unheard_of' }, undefined, 'Corporate domain', 'default', false],
] as [Partial<OverviewDomain>, string | undefined, string, string, boolean][])(
  'the card for the domain %j',
  (domain, variant, detail, detailTone, isMuted) => {
    const card = buildDashboardDomainCardData(withDomain(domain), NOW);
    expect(card).toMatchObject({ name: 'acme.example', detail, detailTone, isMuted });
    // `?.` turns a null badge into undefined, the value that the table uses for it.
    expect(card.badge?.variant).toBe(variant);
  },
);

// Null stands for an overview that hasn't been read. Only the two metrics that are always shown
// remain, both at 0.
test('cards without data show placeholders', () => {
  expect(buildDashboardDomainCardData(null)).toMatchObject({ name: '—', addressCount: 0, badge: null });
  expect(buildDashboardUsersCardData(null).metrics.map(({ label, value }) => `${label} ${value}`)).toEqual([
    ...['Active 0', 'Paid 0'],
  ]);
  expect(buildDashboardPlanCardData(null)).toMatchObject({ planLabel: '—', statusLabel: null });
  expect([0, 1, 2].map(formatAddressCount)).toEqual(['0 addresses', '1 address', '2 addresses']);
});

test('the plan’s card shows a payment problem instead of the next payment', () => {
  // The payment date is set in every call, so a problem's text proves that it wins over the date.
  const read = (message?: string) =>
    buildDashboardPlanCardData({
      subscription: { message, tariffTitle: 'business', nextPaymentDate: '2026-04-01' },
    }).statusLabel;
  expect(read()).toBe('Next payment on April 1, 2026');
  expect(read('card_expires_soon')).toBe('Card expires within 30 days');
});

// Either source is enough without the other. `until(9)` could be any date here, since only its
// presence counts.
test('the record or the notification of a deletion changes the dashboard', () => {
  expect(resolveDashboardViewMode(until(9), null)).toBe('softDeleted');
  expect(resolveDashboardViewMode(null, EVERYTHING)).toBe('softDeleted');
  expect(resolveDashboardViewMode(null, withDomain({}))).toBe('default');
});

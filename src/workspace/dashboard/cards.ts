/*
 * Turns the organization's overview into plain data for the three dashboard cards, and holds their
 * labels. Each builder accepts a missing overview and then returns placeholders, so the cards can
 * be drawn before anything has loaded. The builders have no state; the domain builder takes the
 * current date as an argument, which keeps expiry texts predictable in tests. The view mode is
 * worked out here too, as it decides which buttons and labels the cards offer.
 */
import { formatWorkspaceDate } from '../organization/dates';
import {
  DOMAIN_EXPIRING_THRESHOLD_DAYS,
  DOMAIN_URGENT_THRESHOLD_DAYS,
  getDomainExpiresInDays,
} from '../organization/domainStatus';
import { getEnterpriseTariffDisplayName } from '../organization/plans';
import type { WorkspaceOverview } from '../types';

export const DASHBOARD_TITLE = 'Dashboard';

export const DASHBOARD_CARD_TITLES = { domain: 'Domain', users: 'Users', plan: 'Plan' } as const;

export const DASHBOARD_CARD_ACTION_LABELS = {
  viewDomain: 'View domain',
  manageUsers: 'Manage users',
  addUser: 'Add new',
  viewBilling: 'View billing',
  view: 'View',
} as const;

/**
 * Both expiring stages read the same. They're separate keys so that the badge can have its own
 * tone for each.
 */
export const DASHBOARD_DOMAIN_BADGE_LABELS = {
  verified: 'Verified',
  expiring: 'Expiring',
  expiringCritical: 'Expiring',
  expired: 'Expired',
  verificationFailed: 'Verification failed',
  pending: 'Pending',
} as const;

export const DASHBOARD_DOMAIN_DETAILS = {
  fallback: 'Corporate domain',
  expired: 'Expired',
  dnsChanged: 'DNS records changed',
  notVerified: 'Not verified',
  dnsPending: 'DNS propagation pending',
  expiringIn: (days: number) => `Expiring in ${days} days`,
  validUntil: (date: string) => `Valid until ${date}`,
} as const;

export const DASHBOARD_USERS_METRIC_LABELS = {
  active: 'Active',
  paid: 'Paid',
  closeToStorage: 'Close to storage limit',
  outOfStorage: 'Out of storage limit',
  ghostSeats: 'Ghost seats',
} as const;

export const DASHBOARD_PLAN_STATUS_LABELS = {
  paymentDeclined: 'Payment was declined',
  cardExpired: 'Card has passed its expiry date',
  cardExpiringSoon: 'Card expires within 30 days',
  nextPayment: (date: string) => `Next payment on ${date}`,
} as const;

/**
 * Stands in for a missing domain name or plan name; missing counts become 0 instead.
 */
export const DASHBOARD_EMPTY_VALUE = '—';

type Overview = WorkspaceOverview | null | undefined;
type DomainBadge = keyof typeof DASHBOARD_DOMAIN_BADGE_LABELS;

export interface DashboardDomainCardData {
  name: string;
  addressCount: number;
  /**
   * Null if there's no domain, or if its status is unknown and it has no expiry date.
   */
  badge: { variant: DomainBadge; label: string } | null;
  detail: string;
  detailTone: 'default' | 'primary' | 'error';
  isMuted: boolean;
}

export interface DashboardUsersMetric {
  key: keyof typeof DASHBOARD_USERS_METRIC_LABELS;
  label: string;
  value: number;
  tone: 'default' | 'error';
}

export interface DashboardUsersCardData {
  metrics: DashboardUsersMetric[];
}

export interface DashboardPlanCardData {
  planLabel: string;
  paymentStatus: 'ok' | 'paymentDeclined' | 'cardExpired' | 'cardExpiringSoon';
  /**
   * Null if there's neither a payment problem nor a date for the next payment; the card then
   * leaves the line out.
   */
  statusLabel: string | null;
  statusTone: 'muted' | 'error' | 'attention';
}

export type DashboardViewMode = 'default' | 'softDeleted';

/**
 * The last two items may be left out. `buildDashboardDomainCardData` then fills in the default
 * tone and "not muted".
 */
type DomainLook = [
  badge: DomainBadge | null,
  detail: string,
  detailTone?: DashboardDomainCardData['detailTone'],
  isMuted?: boolean,
];

/**
 * Picks the first case that fits, so the order matters: a bad status hides the date. A suspended
 * domain with 3 days left shows "DNS records changed" and not the expiry, although the alerts
 * report both.
 */
function getDomainLook(
  { status, validUntil }: NonNullable<WorkspaceOverview['domains']>[number],
  now: Date | undefined,
): DomainLook {
  const texts = DASHBOARD_DOMAIN_DETAILS;
  if (status === 'expired') return ['expired', texts.expired, 'error', true];
  if (status === 'suspended') return ['verificationFailed', texts.dnsChanged, 'default', true];
  if (status === 'ownership_verified') return ['verificationFailed', texts.notVerified, 'default', true];
  if (status === 'pending') return ['pending', texts.dnsPending, 'default', true];
  const days = getDomainExpiresInDays(validUntil, now);
  // With the limits that the tests expect, 0 days left gives the critical badge and 8 days the
  // milder one. Null means that no countdown applies, as for a missing date or one gone by, and
  // falls through to the lines below.
  if (days !== null && days <= DOMAIN_EXPIRING_THRESHOLD_DAYS) {
    return days <= DOMAIN_URGENT_THRESHOLD_DAYS
      ? ['expiringCritical', texts.expiringIn(days), 'error']
      : ['expiring', texts.expiringIn(days), 'primary'];
  }
  const date = formatWorkspaceDate(validUntil);
  // Any `validUntil` counts as verified, even one that can't be shown as a date: the text "soon"
  // gives the verified badge with the fallback detail. An unknown status without a date gets no
  // badge.
  const isVerified = Boolean(validUntil) || status === 'active';
  return [isVerified ? 'verified' : null, date ? texts.validUntil(date) : texts.fallback];
}

/**
 * Describes only the first domain, the same one that the alerts look at.
 */
export function buildDashboardDomainCardData(overview: Overview, now?: Date): DashboardDomainCardData {
  const domain = overview?.domains?.[0];
  const [variant, detail, detailTone = 'default', isMuted = false]: DomainLook = domain
    ? getDomainLook(domain, now)
    : [null, DASHBOARD_DOMAIN_DETAILS.fallback];
  return {
    name: domain?.title ?? DASHBOARD_EMPTY_VALUE,
    addressCount: domain?.addressCount ?? 0,
    badge: variant && { variant, label: DASHBOARD_DOMAIN_BADGE_LABELS[variant] },
    detail,
    detailTone,
    isMuted,
  };
}

export function buildDashboardUsersCardData(overview: Overview): DashboardUsersCardData {
  const { users, seats } = overview ?? {};
  // The flag marks counts that are shown even at 0. The others report problems and appear only
  // above 0, so an organization without any shows just "Active" and "Paid".
  const metrics: [DashboardUsersMetric['key'], number | undefined, isAlwaysShown: boolean][] = [
    ['active', users?.active, true],
    ['paid', seats?.paid, true],
    ['closeToStorage', users?.closeToStorageLimit, false],
    ['outOfStorage', users?.outOfStorageLimit, false],
    ['ghostSeats', users?.ghostSeats, false],
  ];
  return {
    metrics: metrics
      .filter(([, value = 0, isAlwaysShown]) => isAlwaysShown || value > 0)
      .map(([key, value = 0]) => ({
        key,
        value,
        label: DASHBOARD_USERS_METRIC_LABELS[key],
        tone: key === 'outOfStorage' ? 'error' : 'default',
      })),
  };
}

/**
 * The key type includes undefined so that a missing message can be looked up without a check. A
 * message not listed here finds nothing and counts as "ok".
 */
const PAYMENT_STATES = new Map<
  string | undefined,
  [Exclude<DashboardPlanCardData['paymentStatus'], 'ok'>, DashboardPlanCardData['statusTone']]
>([
  ['payment_declined', ['paymentDeclined', 'error']],
  ['card_expired', ['cardExpired', 'error']],
  ['card_expires_soon', ['cardExpiringSoon', 'attention']],
]);

/**
 * A payment problem replaces the next payment date, so the two never appear together.
 * `card_expires_soon` shows up only here, as it raises no alert.
 */
export function buildDashboardPlanCardData(overview: Overview): DashboardPlanCardData {
  const { message, tariffTitle, nextPaymentDate } = overview?.subscription ?? {};
  const planLabel = getEnterpriseTariffDisplayName(tariffTitle) ?? DASHBOARD_EMPTY_VALUE;
  const trouble = PAYMENT_STATES.get(message);
  if (trouble) {
    const [paymentStatus, statusTone] = trouble;
    return { planLabel, paymentStatus, statusLabel: DASHBOARD_PLAN_STATUS_LABELS[paymentStatus], statusTone };
  }
  const date = formatWorkspaceDate(nextPaymentDate);
  // Without a date, `&&` passes the empty result on, so no sentence with a gap in it is built.
  const statusLabel = date && DASHBOARD_PLAN_STATUS_LABELS.nextPayment(date);
  return { planLabel, paymentStatus: 'ok', statusLabel, statusTone: 'muted' };
}

export const formatAddressCount = (count: number): string =>
  `${count} ${count === 1 ? 'address' : 'addresses'}`;

/** The organisation's record and the notification arrive separately: one of them is enough. */
export function resolveDashboardViewMode(
  deletionScheduledAt: string | null | undefined,
  overview: Overview,
): DashboardViewMode {
  // Undefined without an overview, which leaves the decision to the record's date. Unlike this
  // mode, the deletion alert depends on the notification alone.
  const isNotified = overview?.notifications?.some(({ type }) => type === 'workspace_deleted');
  return deletionScheduledAt || isNotified ? 'softDeleted' : 'default';
}

/*
 * Turns a domain's status, origin and end date into what a screen shows: badge, subtitle,
 * expiration label and whether renewal is due. The presentation function asks the others with one
 * shared moment and joins their answers. A status that reports expiry or a DNS problem outranks
 * the date in the badge and subtitle. The expiration label is decided separately, so a pending
 * domain can also announce its end. Days are calendar days of the device.
 */
import type { WorkspaceDomainRecord } from '../types';
import { countDaysUntil, formatWorkspaceDate } from './dates';

/**
 * Both thresholds include their own day: 7 days left is urgent and 8 is a warning; 30 days left is
 * still expiring and 31 is not.
 */
export const DOMAIN_URGENT_THRESHOLD_DAYS = 7;
export const DOMAIN_EXPIRING_THRESHOLD_DAYS = 30;

export const DOMAIN_BADGE_LABELS = {
  verified: 'Verified',
  pending: 'Pending',
  verificationFailed: 'Verification failed',
  expiring: 'Expiring',
  expired: 'Expired',
} as const;

export const DOMAIN_SUBTITLE_LABELS = {
  active: 'Active',
  expired: 'Expired',
  invalid: 'Invalid domain',
  dnsRecordsChanged: 'DNS records changed',
  dnsPropagationPending: 'DNS propagation pending',
} as const;

export type OrganizationDomainStatus =
  'active' | 'pending' | 'verificationFailed' | 'expiring30' | 'expiring7' | 'expired';

type Domain = Pick<WorkspaceDomainRecord, 'status' | 'acquisitionType' | 'validUntil'>;
type TextTone = 'danger' | 'default' | 'muted';

export interface OrganizationDomainPresentation {
  status: OrganizationDomainStatus;
  badge: { label: string; tone: 'success' | 'neutral' | 'danger' | 'warning' };
  /** Empty: no line. */
  subtitle: string;
  subtitleTone: TextTone;
  isMuted: boolean;
  /**
   * Null unless the domain is purchased and ends within the threshold. An expired domain has none
   * either, as its subtitle already says so.
   */
  expirationLabel: string | null;
  expirationTone: 'danger' | 'default';
  needsRenewal: boolean;
}

/**
 * The satisfies clause demands a look for each status, so a status added to the type without one
 * fails the type check.
 */
const LOOKS = {
  active: { badge: { label: DOMAIN_BADGE_LABELS.verified, tone: 'success' }, subtitleTone: 'muted' },
  pending: { badge: { label: DOMAIN_BADGE_LABELS.pending, tone: 'neutral' }, subtitleTone: 'default' },
  verificationFailed: {
    badge: { label: DOMAIN_BADGE_LABELS.verificationFailed, tone: 'danger' },
    subtitleTone: 'default',
  },
  expiring30: { badge: { label: DOMAIN_BADGE_LABELS.expiring, tone: 'warning' }, subtitleTone: 'muted' },
  expiring7: { badge: { label: DOMAIN_BADGE_LABELS.expiring, tone: 'danger' }, subtitleTone: 'danger' },
  expired: { badge: { label: DOMAIN_BADGE_LABELS.expired, tone: 'danger' }, subtitleTone: 'danger' },
} as const satisfies Record<
  OrganizationDomainStatus,
  Pick<OrganizationDomainPresentation, 'badge' | 'subtitleTone'>
>;

/** Null for a past day. */
export function getDomainExpiresInDays(validUntil: Domain['validUntil'], now?: Date): number | null {
  // Zero, the last day, is kept. Null covers both an unreadable date and a past one, so code that
  // must tell these apart calls countDaysUntil itself.
  const days = countDaysUntil(validUntil, now);
  return days === null || days < 0 ? null : days;
}

/**
 * Both statuses share the badge for a failed verification; only their subtitles differ.
 */
export const isDomainDnsNeedsUpdate = (status: Domain['status']): boolean =>
  status === 'suspended' || status === 'ownership_verified';

export const isDomainDnsPropagationPending = (status: Domain['status']): boolean => status === 'pending';

export function getOrganizationDomainStatus(domain: Domain, now?: Date): OrganizationDomainStatus {
  const { status, acquisitionType, validUntil } = domain;
  // The service's verdicts come before the date: a suspended domain whose end has passed is shown
  // as failed, not as expired.
  if (status === 'expired') return 'expired';
  if (isDomainDnsNeedsUpdate(status)) return 'verificationFailed';
  if (isDomainDnsPropagationPending(status)) return 'pending';
  // Domains registered elsewhere expire there, and the service doesn't know when.
  const days = acquisitionType === 'purchased' ? countDaysUntil(validUntil, now) : null;
  // Days are null for a domain that wasn't purchased and for an unreadable date. Neither gives a
  // reason to warn.
  if (days === null || days > DOMAIN_EXPIRING_THRESHOLD_DAYS) return 'active';
  // The service may still call the domain active after its last day, so the date decides: -1 gives
  // expired, 0 still gives expiring7.
  if (days < 0) return 'expired';
  return days <= DOMAIN_URGENT_THRESHOLD_DAYS ? 'expiring7' : 'expiring30';
}

/** Independent of the DNS status: a domain can expire while it waits for verification. */
export function isOrganizationDomainExpiring(domain: Domain, now?: Date): boolean {
  // An expired domain is no longer expiring, even if its date lies ahead.
  if (domain.status === 'expired' || domain.acquisitionType !== 'purchased') return false;
  const days = getDomainExpiresInDays(domain.validUntil, now);
  return days !== null && days <= DOMAIN_EXPIRING_THRESHOLD_DAYS;
}

export function getOrganizationDomainSubtitle(domain: Domain, now?: Date): string {
  const { status, acquisitionType, validUntil } = domain;
  if (status === 'expired') return DOMAIN_SUBTITLE_LABELS.expired;
  if (status === 'suspended') return DOMAIN_SUBTITLE_LABELS.dnsRecordsChanged;
  if (status === 'ownership_verified') return DOMAIN_SUBTITLE_LABELS.invalid;
  if (status === 'pending') return DOMAIN_SUBTITLE_LABELS.dnsPropagationPending;
  if (acquisitionType === 'connected') return DOMAIN_SUBTITLE_LABELS.active;
  // An unreadable date counts as not past and ends in an empty subtitle below. Without a known
  // origin a past date is still written as "Valid until", since only purchased domains expire by
  // date here.
  const isPast = acquisitionType === 'purchased' && (countDaysUntil(validUntil, now) ?? 0) < 0;
  if (isPast) return DOMAIN_SUBTITLE_LABELS.expired;
  const date = formatWorkspaceDate(validUntil);
  return date ? `Valid until ${date}` : '';
}

/**
 * Also answers for past days, though the presentation asks only while the domain is expiring and
 * thus gets "Expires today" or a count.
 */
export function getOrganizationDomainExpirationLabel(domain: Domain, now?: Date): string {
  if (domain.status === 'expired') return DOMAIN_SUBTITLE_LABELS.expired;
  const days = domain.acquisitionType === 'purchased' ? countDaysUntil(domain.validUntil, now) : null;
  if (days === null) return '';
  if (days < 0) return DOMAIN_SUBTITLE_LABELS.expired;
  if (days === 0) return 'Expires today';
  return days === 1 ? 'Expires in 1 day' : `Expires in ${days} days`;
}

export function getOrganizationDomainPresentation(
  domain: Domain,
  now = new Date(),
): OrganizationDomainPresentation {
  // The default moment is taken once, so the status, subtitle and label can't fall on different
  // days around midnight.
  const status = getOrganizationDomainStatus(domain, now);
  const isExpiring = isOrganizationDomainExpiring(domain, now);
  const isExpired = status === 'expired';
  return {
    ...LOOKS[status],
    status,
    subtitle: getOrganizationDomainSubtitle(domain, now),
    isMuted: isExpired,
    expirationLabel: isExpiring ? getOrganizationDomainExpirationLabel(domain, now) : null,
    expirationTone: isExpired || status === 'expiring7' ? 'danger' : 'default',
    needsRenewal: domain.acquisitionType === 'purchased' && (isExpiring || isExpired),
  };
}

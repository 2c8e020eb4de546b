/*
 * Derives the dashboard's alerts from the organization's overview, without side effects. First the
 * conditions are checked to find the kinds that apply; then each kind is filled in from a fixed
 * template, its texts and its priority. The role decides which buttons and payment hints an alert
 * carries, but never whether the alert appears. At the end the dismissed alerts are dropped, if
 * their kind allows it, and the rest are sorted.
 */
import {
  canManageWorkspaceBilling,
  canOpenWorkspaceSection,
  type WorkspaceAccess,
  type WorkspaceSection,
} from '@/accounts/workspaceRoles';
import {
  DOMAIN_EXPIRING_THRESHOLD_DAYS,
  DOMAIN_URGENT_THRESHOLD_DAYS,
  getDomainExpiresInDays,
  isDomainDnsNeedsUpdate,
  isDomainDnsPropagationPending,
} from '../organization/domainStatus';
import { buildScheduledDowngradeBlockedMessage } from '../organization/plans';
import {
  WORKSPACE_NOTIFICATION_TYPE,
  WORKSPACE_OVERVIEW_SUBSCRIPTION_MESSAGE,
} from '../organization/serviceValues';
import type { WorkspaceOverview } from '../types';
import {
  DASHBOARD_ALERT_ACTION_LABELS,
  DASHBOARD_ALERT_MESSAGES,
  DASHBOARD_ALERT_TITLES,
  type DashboardAlertKind,
} from './alertTexts';

export interface DashboardAlertAction {
  label: string;
  target: WorkspaceSection;
  variant: 'primary' | 'secondary';
}

export interface DashboardAlert {
  /**
   * Fixed for each kind. It serves as the React key and as the value by which a dismissal is
   * remembered.
   */
  id: string;
  kind: DashboardAlertKind;
  title: string;
  message: string;
  severity: 'critical' | 'warning' | 'account' | 'refresh';
  /** Orders alerts of the same severity, highest first. */
  priority: number;
  /**
   * If false, an id among the dismissed ones has no effect and the alert stays.
   */
  dismissible: boolean;
  /** Shown above all others. */
  pinned: boolean;
  /**
   * Holds one button, or none if the role may not open the target section.
   */
  actions: DashboardAlertAction[];
  /** Shows the owner where to pay. */
  showBillingHandoff: boolean;
}

/**
 * Compared before the priority, so a higher priority never lifts an alert over one of greater
 * severity.
 */
export const DASHBOARD_ALERT_SEVERITY_WEIGHT = { critical: 3, warning: 2, account: 1, refresh: 0 } as const;

/**
 * Only compared within the same severity. `dnsNeedsUpdate` with 73 still comes before
 * `scheduledDowngradeBlocked` with 79, since the first is critical and the second a warning. The 0
 * of `workspaceDeleted` does no harm, because that alert is pinned. All the numbers differ, so no
 * two kinds tie.
 */
export const DASHBOARD_ALERT_PRIORITY: Record<DashboardAlertKind, number> = {
  workspaceDeleted: 0,
  paymentFailed: 90,
  paymentMethodExpired: 88,
  scheduledDowngradeBlocked: 79,
  domainRenewalFailed: 95,
  domainExpired: 100,
  domainExpiring7: 75,
  domainExpiring30: 72,
  dnsNeedsUpdate: 73,
  dnsPropagationPending: 50,
  mailFullyStopped: 78,
  storageAt80: 58,
  userInactive: 55,
};

/**
 * The part of an alert that depends on neither the overview nor the role. A flag left out counts
 * as false.
 */
interface Template {
  id: string;
  severity: DashboardAlert['severity'];
  action: DashboardAlertAction;
  dismissible?: boolean;
  pinned?: boolean;
  /** The owner solves it by a payment. */
  hasPaymentStep?: boolean;
}

const to = (
  target: WorkspaceSection,
  label: keyof typeof DASHBOARD_ALERT_ACTION_LABELS,
  variant: DashboardAlertAction['variant'] = 'primary',
): DashboardAlertAction => ({ label: DASHBOARD_ALERT_ACTION_LABELS[label], target, variant });

/**
 * This object and the next are shared by several templates and handed out in the alerts as they
 * are, so changing one in place would change every alert that uses it.
 */
const viewBilling = to('billing', 'viewBilling');
const viewDomain = to('domain', 'viewDomain');

/**
 * Changing an `id` brings back alerts that were dismissed under the old one. No critical alert is
 * dismissible. The payment hint doesn't depend on the button's target: `mailFullyStopped` leads to
 * the users, yet shows the owner the handoff too.
 */
const TEMPLATES: Record<DashboardAlertKind, Template> = {
  workspaceDeleted: {
    id: 'workspace-deleted',
    severity: 'warning',
    action: to('security', 'restore'),
    pinned: true,
  },
  paymentFailed: { id: 'payment-failed', severity: 'critical', action: viewBilling, hasPaymentStep: true },
  paymentMethodExpired: {
    id: 'payment-method-expired',
    severity: 'critical',
    action: viewBilling,
    hasPaymentStep: true,
  },
  scheduledDowngradeBlocked: {
    id: 'scheduled-downgrade-blocked',
    severity: 'warning',
    action: to('users', 'manageUsers'),
  },
  domainRenewalFailed: {
    id: 'domain-renewal-failed',
    severity: 'critical',
    action: viewDomain,
    hasPaymentStep: true,
  },
  domainExpired: { id: 'domain-expired', severity: 'critical', action: viewDomain, hasPaymentStep: true },
  domainExpiring7: {
    id: 'domain-expiring-7',
    severity: 'critical',
    action: viewDomain,
    hasPaymentStep: true,
  },
  domainExpiring30: {
    id: 'domain-expiring-30',
    severity: 'warning',
    action: viewDomain,
    dismissible: true,
    hasPaymentStep: true,
  },
  dnsNeedsUpdate: { id: 'dns-needs-update', severity: 'critical', action: viewDomain },
  dnsPropagationPending: {
    id: 'dns-propagation-pending',
    severity: 'refresh',
    action: to('domain', 'checkStatus', 'secondary'),
    dismissible: true,
  },
  mailFullyStopped: {
    id: 'mail-fully-stopped',
    severity: 'critical',
    action: to('users', 'check', 'secondary'),
    hasPaymentStep: true,
  },
  storageAt80: {
    id: 'storage-at-80',
    severity: 'warning',
    action: to('users', 'check'),
    dismissible: true,
  },
  userInactive: {
    id: 'user-inactive',
    severity: 'account',
    action: to('users', 'check', 'secondary'),
    dismissible: true,
  },
};

/**
 * Gives at most one expiry alert, so the stages never appear side by side.
 */
function getExpiryKind(
  domain: NonNullable<WorkspaceOverview['domains']>[number] | undefined,
  now: Date | undefined,
): DashboardAlertKind | null {
  // The status outranks the date: an expired domain whose `validUntil` is still 3 days ahead
  // counts as expired.
  if (domain?.status === 'expired') return 'domainExpired';
  const days = getDomainExpiresInDays(domain?.validUntil, now);
  // A date gone by must arrive here as null, because a negative number would pass both comparisons
  // and raise the urgent alert. By the tests, 7 days left is urgent, 8 is the milder stage and 31
  // raises nothing.
  if (days === null || days > DOMAIN_EXPIRING_THRESHOLD_DAYS) return null;
  return days <= DOMAIN_URGENT_THRESHOLD_DAYS ? 'domainExpiring7' : 'domainExpiring30';
}

/**
 * Several kinds can hold at once, for instance an expiry and a DNS problem of the same domain.
 * Only the first domain in the list is looked at. Absent parts of the overview count as "no
 * problem", so an empty overview gives an empty list.
 */
function findKinds(overview: WorkspaceOverview, now: Date | undefined): DashboardAlertKind[] {
  const { subscription, users, domains, notifications } = overview;
  const domain = domains?.[0];
  const isNotified = (type: string) =>
    notifications?.some((notification) => notification.type === type) ?? false;
  const isAny = (count: number | undefined) => (count ?? 0) > 0;
  const expiry = getExpiryKind(domain, now);
  // The order of these rows doesn't matter for the screen, as the alerts are sorted later.
  const conditions: [DashboardAlertKind | null, boolean][] = [
    ['workspaceDeleted', isNotified(WORKSPACE_NOTIFICATION_TYPE.WORKSPACE_DELETED)],
    ['paymentFailed', subscription?.message === WORKSPACE_OVERVIEW_SUBSCRIPTION_MESSAGE.PAYMENT_DECLINED],
    ['paymentMethodExpired', subscription?.message === WORKSPACE_OVERVIEW_SUBSCRIPTION_MESSAGE.CARD_EXPIRED],
    ['scheduledDowngradeBlocked', isAny(subscription?.scheduledDowngrade?.exceededLimits?.length)],
    ['domainRenewalFailed', isNotified(WORKSPACE_NOTIFICATION_TYPE.RENEW_DOMAIN_FAILED)],
    [expiry, true],
    ['dnsNeedsUpdate', domain !== undefined && isDomainDnsNeedsUpdate(domain.status)],
    ['dnsPropagationPending', domain !== undefined && isDomainDnsPropagationPending(domain.status)],
    ['mailFullyStopped', isAny(users?.outOfStorageLimit)],
    ['storageAt80', isAny(users?.closeToStorageLimit)],
    ['userInactive', isAny(users?.ghostSeats)],
  ];
  // Drops the rows that don't hold, and also the expiry row when its kind is null, since its
  // condition is always true.
  return conditions.flatMap(([kind, holds]) => (kind && holds ? [kind] : []));
}

/**
 * The early return leaves only the blocked downgrade, whose text is built from the overview.
 * `findKinds` raises that kind only if limits are exceeded, so the downgrade is present by then
 * and the last fallback is there for the types.
 */
function getMessage(kind: DashboardAlertKind, { subscription }: WorkspaceOverview): string {
  if (kind !== 'scheduledDowngradeBlocked') return DASHBOARD_ALERT_MESSAGES[kind];
  const downgrade = subscription?.scheduledDowngrade;
  return downgrade ? buildScheduledDowngradeBlockedMessage(downgrade) : '';
}

/**
 * Sorts a copy, as `sort` works in place and the input is readonly. Each `||` moves on to the next
 * criterion only when the difference before it is 0: pinned first, then severity, then priority.
 */
export const sortDashboardAlerts = (alerts: readonly DashboardAlert[]): DashboardAlert[] =>
  [...alerts].sort(
    (a, b) =>
      Number(b.pinned) - Number(a.pinned) ||
      DASHBOARD_ALERT_SEVERITY_WEIGHT[b.severity] - DASHBOARD_ALERT_SEVERITY_WEIGHT[a.severity] ||
      b.priority - a.priority,
  );

interface AlertSources {
  overview: WorkspaceOverview | null | undefined;
  role: WorkspaceAccess['role'];
  dismissedIds?: ReadonlySet<string> | null;
  now?: Date;
}

/** The alerts for the dashboard, most urgent first, with the buttons that the role may use. */
export function buildDashboardAlerts({ overview, role, dismissedIds, now }: AlertSources): DashboardAlert[] {
  if (!overview) return [];
  // An alert without a usable button is still kept: an administrator sees `paymentFailed` with no
  // actions and no handoff, because both depend on access to billing.
  const alerts = findKinds(overview, now).map((kind): DashboardAlert => {
    const { id, severity, action, dismissible = false, pinned = false, hasPaymentStep } = TEMPLATES[kind];
    return {
      id,
      kind,
      severity,
      dismissible,
      pinned,
      title: DASHBOARD_ALERT_TITLES[kind],
      message: getMessage(kind, overview),
      priority: DASHBOARD_ALERT_PRIORITY[kind],
      actions: canOpenWorkspaceSection(role, action.target) ? [action] : [],
      showBillingHandoff: hasPaymentStep === true && canManageWorkspaceBilling(role),
    };
  });
  // Both conditions are needed. With "storage-at-80" and "payment-failed" in the set, only the
  // first alert goes, since the second isn't dismissible.
  return sortDashboardAlerts(alerts.filter(({ id, dismissible }) => !(dismissible && dismissedIds?.has(id))));
}

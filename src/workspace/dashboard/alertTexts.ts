/*
 * Holds the words of the dashboard's alerts: titles, messages and button labels. The titles also
 * define which kinds of alert exist, and the other tables, here and in `alerts.ts`, are typed by
 * those kinds. Two payment messages and one title are borrowed from the organization's shared
 * texts, so they change together with them.
 */
import { WORKSPACE_NEUTRAL_COPY } from '../organization/neutralTexts';
import { SCHEDULED_DOWNGRADE_COPY } from '../organization/plans';

/**
 * Kinds may share a title: both expiry stages are called "Domain expiring" and differ only in
 * message, severity and priority.
 */
export const DASHBOARD_ALERT_TITLES = {
  workspaceDeleted: 'Organization deleted',
  paymentFailed: 'Payment issue',
  paymentMethodExpired: 'Payment method',
  scheduledDowngradeBlocked: SCHEDULED_DOWNGRADE_COPY.title,
  domainRenewalFailed: 'Domain renewal failed',
  domainExpired: 'Domain expired',
  domainExpiring7: 'Domain expiring',
  domainExpiring30: 'Domain expiring',
  dnsNeedsUpdate: 'Update domain',
  dnsPropagationPending: 'Update domain',
  mailFullyStopped: 'Storage full',
  storageAt80: 'Storage limit',
  userInactive: 'Ghost seat',
} as const;

/**
 * A new title adds a kind, and the code then fails to compile until the kind has a message, a
 * priority and a template.
 */
export type DashboardAlertKind = keyof typeof DASHBOARD_ALERT_TITLES;

/** The message for a blocked downgrade is built elsewhere, since it names the plan. */
export const DASHBOARD_ALERT_MESSAGES = {
  workspaceDeleted:
    'Your organization is scheduled for deletion. No actions are possible until it’s restored.',
  paymentFailed: WORKSPACE_NEUTRAL_COPY.paymentDeclined,
  paymentMethodExpired: WORKSPACE_NEUTRAL_COPY.cardExpired,
  domainRenewalFailed: 'Domain auto-renewal failed. Domain’s stopped.',
  domainExpired: 'Domain is expired. Email’s inactive.',
  domainExpiring7: 'Only a few days left until your domain is down.',
  domainExpiring30: 'Your domain expires within 30 days.',
  dnsNeedsUpdate: 'DNS records need updating in the web version.',
  dnsPropagationPending: 'DNS propagation may take up to 48h.',
  mailFullyStopped: 'Someone’s storage is full, so their mail has stopped.',
  storageAt80: 'A user’s storage is almost full. Outgoing mail at risk.',
  userInactive: 'User inactive 90 days — potential ghost seat.',
} as const satisfies Record<Exclude<DashboardAlertKind, 'scheduledDowngradeBlocked'>, string>;

/**
 * Looked up by key when `alerts.ts` builds its buttons.
 */
export const DASHBOARD_ALERT_ACTION_LABELS = {
  viewBilling: 'View billing',
  viewDomain: 'View domain',
  checkStatus: 'Check status',
  check: 'Check',
  manageUsers: 'Manage users',
  restore: 'Restore',
} as const;

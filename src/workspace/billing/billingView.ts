/*
 * Turns the subscription overview, the workspace overview and a deletion date into what the
 * billing page shows. buildBillingViewModel first settles the plan's name and whether the plan
 * renews. The scheduled plan, the summary and the notices then follow from that, while the badge
 * has its own order of precedence. Seats are passed through whether or not there is a plan.
 */
import { formatWorkspaceDate } from '../organization/dates';
import { WORKSPACE_NEUTRAL_COPY } from '../organization/neutralTexts';
import {
  buildScheduledDowngradeBlockedMessage,
  getEnterpriseTariffDisplayName,
  SCHEDULED_DOWNGRADE_COPY,
} from '../organization/plans';
import type { WorkspaceOverview, WorkspaceSeats, WorkspaceSubscriptionOverview } from '../types';

export const BILLING_COPY = {
  title: 'Billing',
  currentPlanTitle: 'Current plan',
  seatsTitle: 'Seats',
  seatsInUse: 'In use',
  seatsPaid: 'Paid',
  seatsLimit: 'Plan limit',
  noPlanTitle: 'No active plan',
  noPlanMessage: 'Your organization doesn’t have an active plan right now.',
  // Without a plan, the rate is left out of the sentence.
  nextPayment: (date: string, plan?: string | null) =>
    plan ? `Next payment on ${date} at ${plan} rate` : `Next payment on ${date}`,
  nextPeriodPlan: (plan: string) => `Next period at ${plan} rate`,
  accessUntil: (date: string) => `Access until ${date}`,
  planEnds: (date: string) => `Plan ends on ${date}`,
} as const;

export const BILLING_STATUS_LABELS = {
  active: 'Active',
  paymentIssue: 'Payment issue',
  notRenewing: 'Not renewing',
  canceled: 'Canceled',
  refunded: 'Refunded',
} as const;

type Tone = 'success' | 'warning' | 'danger' | 'neutral';

interface Badge {
  label: string;
  tone: Tone;
}

interface PlanNotice {
  id: string;
  title?: string;
  message: string;
  tone: 'warning' | 'danger';
}

/**
 * If plan is null, planNotices is empty, but seats may still be present.
 */
export interface BillingViewModel {
  plan: {
    name: string;
    status: Badge | null;
    summary: string | null;
    scheduledPlanName: string | null;
  } | null;
  planNotices: PlanNotice[];
  seats: WorkspaceSeats | null;
}

/**
 * 'PAID ' becomes 'paid'. A missing status becomes an empty string, which has no badge.
 */
const normalizeStatus = (status: string | null | undefined): string => status?.trim().toLowerCase() ?? '';

/**
 * The keys must be in lower case and without outer spaces, since statuses are looked up in
 * normalized form.
 */
const BADGES = new Map<string, Badge>([
  ['paid', { label: BILLING_STATUS_LABELS.active, tone: 'success' }],
  ['no_payment_required', { label: BILLING_STATUS_LABELS.active, tone: 'success' }],
  ['canceled', { label: BILLING_STATUS_LABELS.canceled, tone: 'neutral' }],
  ['refunded', { label: BILLING_STATUS_LABELS.refunded, tone: 'neutral' }],
]);

/**
 * The order of the checks is the order of precedence: a scheduled deletion hides a payment issue,
 * and a payment issue hides the plain status. So 'paid' with the message 'payment_declined' gives
 * 'Payment issue'. An unknown status gives null, not a neutral badge. Only the status is
 * normalized; the message has to match exactly.
 */
export function getSubscriptionStatusBadge(subscription: {
  status?: string | null;
  message?: string | null;
  isDeletionScheduled: boolean;
}): Badge | null {
  if (subscription.isDeletionScheduled) return { label: BILLING_STATUS_LABELS.notRenewing, tone: 'warning' };
  const status = normalizeStatus(subscription.status);
  if (status === 'unpaid' || subscription.message === 'payment_declined') {
    return { label: BILLING_STATUS_LABELS.paymentIssue, tone: 'danger' };
  }
  return BADGES.get(status) ?? null;
}

/** A declined payment is always shown; an expired card only if another payment is due. */
export function getPaymentNotice(message: string | null | undefined, renewing: boolean): PlanNotice | null {
  const { paymentDeclined, cardExpired, cardExpiringSoon } = WORKSPACE_NEUTRAL_COPY;
  if (message === 'payment_declined') {
    return { id: 'payment-declined', message: paymentDeclined, tone: 'danger' };
  }
  if (!renewing) return null;
  if (message === 'card_expired') return { id: 'card-expired', message: cardExpired, tone: 'danger' };
  return message === 'card_expires_soon'
    ? { id: 'card-expiring', message: cardExpiringSoon, tone: 'warning' }
    : null;
}

export function getScheduledPlanName(
  currentTitle: string | null | undefined,
  nextTitle: string | null | undefined,
): string | null {
  // Display names are compared, not raw titles, so a move from 'business' to 'Business' counts as
  // no change and gives null.
  const next = getEnterpriseTariffDisplayName(nextTitle);
  return next === getEnterpriseTariffDisplayName(currentTitle) ? null : next;
}

interface BillingSources {
  subscriptionOverview?: WorkspaceSubscriptionOverview;
  workspaceOverview?: WorkspaceOverview;
  deletionScheduledAt?: string | null;
}

export function buildBillingViewModel(sources: BillingSources): BillingViewModel {
  const { subscriptionOverview, workspaceOverview, deletionScheduledAt } = sources;
  const subscription = workspaceOverview?.subscription;
  const seats = workspaceOverview?.seats ?? null;
  // The subscription overview has the first say; the workspace's title is used if the overview is
  // missing or has no title.
  const currentTitle = subscriptionOverview?.currentTariffTitle ?? subscription?.tariffTitle;
  const name = getEnterpriseTariffDisplayName(currentTitle);
  // Notices belong to a plan, so without a name even a declined payment isn't reported here.
  if (!name) return { plan: null, planNotices: [], seats };

  const isDeletionScheduled = Boolean(deletionScheduledAt);
  const isEnding = ['canceled', 'refunded'].includes(normalizeStatus(subscription?.status));
  // A plan that ends has no next period, which rules out a scheduled plan, card warnings and the
  // downgrade notice.
  const renewing = !isDeletionScheduled && !isEnding;
  const downgrade = subscription?.scheduledDowngrade;
  // What counts is whether the overview exists, not whether it has a next title. An overview that
  // names no next plan isn't overruled by the workspace's downgrade.
  const nextTitle = subscriptionOverview
    ? subscriptionOverview.scheduledForNextPeriodTariffTitle
    : downgrade?.tariffTitle;
  const scheduledPlanName = renewing ? getScheduledPlanName(currentTitle, nextTitle) : null;

  // The same date gets its meaning from the state of the plan: March 5, 2026 is the next payment
  // while the plan renews and the end of the plan once it is canceled. A deletion is checked
  // first, as it outranks a canceled status, and uses the payment date if its own gives none. A
  // renewing plan without a date still names its scheduled plan, as in 'Next period at Starter
  // rate'.
  const summarize = (): string | null => {
    const payment = formatWorkspaceDate(subscriptionOverview?.finishedAt ?? subscription?.nextPaymentDate);
    if (isDeletionScheduled) {
      const end = formatWorkspaceDate(deletionScheduledAt) ?? payment;
      return end && BILLING_COPY.accessUntil(end);
    }
    if (isEnding) return payment && BILLING_COPY.planEnds(payment);
    if (payment) return BILLING_COPY.nextPayment(payment, scheduledPlanName);
    return scheduledPlanName && BILLING_COPY.nextPeriodPlan(scheduledPlanName);
  };

  const paymentNotice = getPaymentNotice(subscription?.message, renewing);
  // A missing list of limits counts as empty. This doesn't depend on scheduledPlanName, so the
  // notice can appear while the summary names no other plan.
  const isBlocked = renewing && (downgrade?.exceededLimits?.length ?? 0) > 0;
  // Spreading a missing subscription adds nothing, so the badge is then null unless a deletion is
  // scheduled. The payment notice is placed before the one on the downgrade.
  return {
    plan: {
      name,
      scheduledPlanName,
      status: getSubscriptionStatusBadge({ ...subscription, isDeletionScheduled }),
      summary: summarize(),
    },
    planNotices: [
      ...(paymentNotice ? [paymentNotice] : []),
      ...(downgrade && isBlocked
        ? [
            {
              id: 'downgrade-blocked',
              title: SCHEDULED_DOWNGRADE_COPY.title,
              message: buildScheduledDowngradeBlockedMessage(downgrade),
              tone: 'warning' as const,
            },
          ]
        : []),
    ],
    seats,
  };
}

/*
 * Checks the plan part of the billing view model. The helper flattens each result into one line of
 * text, so a case consists of a subscription, the other sources and the line expected from them.
 */
import { describe, expect, test } from 'vitest';
import { buildBillingViewModel } from './billingView';

/**
 * The line holds name, badge, summary and then the ids of the notices. A missing value joins as an
 * empty string, so two bars with nothing between them mean that there is no badge or no summary.
 */
const build = (
  subscription: object,
  more: { overview?: object | null; deletionScheduledAt?: string } = {},
) => {
  // The default replaces an overview that is left out, but not null. Null therefore stands for a
  // missing subscription overview and makes the workspace's own fields count.
  const { overview = { currentTariffTitle: 'standard', finishedAt: '2026-03-05' }, deletionScheduledAt } =
    more;
  const { plan, planNotices } = buildBillingViewModel({
    ...(overview && { subscriptionOverview: overview }),
    workspaceOverview: { subscription },
    deletionScheduledAt,
  });
  return [plan?.name, plan?.status?.label, plan?.summary, ...planNotices.map(({ id }) => id)].join(' | ');
};

/**
 * Has one exceeded limit, which is enough for the notice of a blocked downgrade as long as the
 * plan renews.
 */
const DOWNGRADE = { scheduledDowngrade: { tariffTitle: 'starter', exceededLimits: ['storage'] } };
const payment = 'Next payment on March 5, 2026';

describe('the plan shown', () => {
  // Besides the plain statuses, the cases fix what outranks what: a declined payment beats 'paid',
  // a scheduled deletion beats both, and a canceled plan drops the notices on the card and the
  // downgrade. 'business' followed by 'Business' is no change of plan. Without a title there is
  // neither a plan nor a notice, even if a payment was declined.
  test.each([
    [{ status: 'PAID ' }, {}, `Standard | Active | ${payment}`],
    [
      { status: 'paid', message: 'payment_declined' },
      {},
      `Standard | Payment issue | ${payment} | payment-declined`,
    ],
    [{ status: 'odd', message: 'card_expires_soon' }, {}, `Standard |  | ${payment} | card-expiring`],
    [
      { status: 'canceled', message: 'card_expired', ...DOWNGRADE },
      {},
      'Standard | Canceled | Plan ends on March 5, 2026',
    ],
    [
      { status: 'paid', message: 'payment_declined', ...DOWNGRADE },
      { deletionScheduledAt: '2026-04-01' },
      'Standard | Not renewing | Access until April 1, 2026 | payment-declined',
    ],
    [
      { status: 'paid', ...DOWNGRADE },
      { overview: { currentTariffTitle: 'business', scheduledForNextPeriodTariffTitle: 'Business' } },
      'Business | Active |  | downgrade-blocked',
    ],
    [
      { status: 'paid' },
      { overview: { currentTariffTitle: 'business', scheduledForNextPeriodTariffTitle: 'starter' } },
      'Business | Active | Next period at Starter rate',
    ],
    [
      { status: 'paid', tariffTitle: 'premium', nextPaymentDate: '2026-05-01', ...DOWNGRADE },
      { overview: null },
      'Premium | Active | Next payment on May 1, 2026 at Starter rate | downgrade-blocked',
    ],
    [{ status: 'paid', message: 'payment_declined' }, { overview: {} }, ' |  | '],
  ])('for %j with %j', (subscription, more, expected) => {
    expect(build(subscription, more)).toBe(expected);
  });
});

/*
 * Shows the billing page, whose content depends on whether the role may manage billing. For those
 * who may, two requests, the subscription overview and the workspace, are merged into one view
 * model. Pulling down and returning to the foreground share one refetch of both. Content that has
 * arrived takes precedence over loading and errors.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { canManageWorkspaceBilling } from '@/accounts/workspaceRoles';
import { useStableCallback } from '@/ui/hooks';
import { NeutralNotice, usePullToRefresh, WorkspaceScreen } from '../kit';
import { WORKSPACE_NEUTRAL_COPY } from '../organization/neutralTexts';
import { getEnterpriseErrorStatus } from '../organization/serviceRefusals';
import { useSubscriptionOverview, useWorkspace, useWorkspaceAccess } from '../organization/useWorkspace';
import { CurrentPlanCard, SeatsCard } from './BillingCards';
import { BILLING_COPY, buildBillingViewModel } from './billingView';
import { useRefetchOnForeground } from './useRefetchOnForeground';

export function WorkspaceBilling() {
  const { role } = useWorkspaceAccess();
  // Only the owner's page requests payment data; others see why the section is closed.
  if (canManageWorkspaceBilling(role)) return <OwnersBilling />;
  return <WorkspaceScreen title={BILLING_COPY.title} section="billing" testID="workspace-billing" />;
}

/**
 * A component of its own, because hooks can't be called conditionally: the role has to be checked
 * before the hooks for the two requests run.
 */
function OwnersBilling() {
  const plan = useSubscriptionOverview();
  const organization = useWorkspace();
  const { overview: subscriptionOverview } = plan;
  const { overview: workspaceOverview, workspace } = organization;
  const deletionScheduledAt = workspace?.deletionScheduledAt;
  const view = useMemo(
    () => buildBillingViewModel({ subscriptionOverview, workspaceOverview, deletionScheduledAt }),
    [subscriptionOverview, workspaceOverview, deletionScheduledAt],
  );
  // Before the organisation's data has arrived, it isn't known whether another payment follows.
  const isSummaryKnown = Boolean(workspaceOverview || deletionScheduledAt);
  // Name and badge may appear early, but the summary waits. With the subscription overview alone,
  // a date of March 5 would read as the next payment, and would turn into the end of the plan once
  // the workspace reports it as canceled.
  const shownPlan = view.plan && { ...view.plan, summary: isSummaryKnown ? view.plan.summary : null };
  // Both are requested again, since the plan, its summary and its notices draw on both answers.
  const refetch = useStableCallback(() => {
    plan.refetch();
    organization.refetch();
  });
  const pull = usePullToRefresh(plan.isFetching || organization.isFetching, refetch);
  useRefetchOnForeground(refetch);

  // Seats count as content by themselves, so they are shown even when no plan is known.
  const hasContent = view.plan !== null || view.seats !== null;
  const isLoading = plan.isLoading || organization.isLoading;
  // The service answers 404 if the organisation has no plan.
  const isWithoutPlan = getEnterpriseErrorStatus(plan.error) === 404;
  // An error is passed on only when there is nothing to show instead. A 404 for the plan is an
  // answer and not a failure, so the plan card then says that there is no active plan. Loading is
  // likewise reported only without content, so a refetch leaves the page in place.
  return (
    <WorkspaceScreen
      {...pull}
      error={hasContent || isWithoutPlan ? undefined : (plan.error ?? organization.error)}
      isLoading={!hasContent && isLoading}
      onRetry={pull.onRefresh}
      section="billing"
      testID="workspace-billing"
      title={BILLING_COPY.title}
    >
      <View style={styles.block}>
        <CurrentPlanCard plan={shownPlan} />
        {view.planNotices.map(({ id, ...notice }) => (
          <NeutralNotice key={id} {...notice} testID={`billing-notice-${id}`} />
        ))}
      </View>
      {view.seats && <SeatsCard seats={view.seats} />}
      <NeutralNotice
        message={WORKSPACE_NEUTRAL_COPY.planChangeUnavailable}
        testID="billing-handoff"
        withBillingHandoff
      />
    </WorkspaceScreen>
  );
}

const styles = StyleSheet.create({ block: { gap: 12 } });

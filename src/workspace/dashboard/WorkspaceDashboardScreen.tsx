/*
 * Puts the dashboard together from the organization's overview, the role, today's date and the
 * alerts already dismissed. Pure builders turn these into alerts, card data and a view mode, and
 * the components only draw the results. Taps on alerts and cards that lead to a section pass
 * through one function, which checks the role before it navigates. The overview also decides
 * between content and the loading, error and empty states, which are meant only for the time
 * before it has been read.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import {
  canCreateMember,
  canManageWorkspaceBilling,
  canOpenWorkspaceSection,
  type WorkspaceSection,
} from '@/accounts/workspaceRoles';
import type { RouteParams } from '@/navigation/paths';
import { shieldTaps } from '@/ui/controls';
import { usePullToRefresh, WorkspaceScreen } from '../kit';
import { useToday } from '../organization/useToday';
import { useWorkspace } from '../organization/useWorkspace';
import { buildDashboardAlerts } from './alerts';
import {
  buildDashboardDomainCardData,
  buildDashboardPlanCardData,
  buildDashboardUsersCardData,
  DASHBOARD_TITLE,
  resolveDashboardViewMode,
} from './cards';
import { DashboardAlertCard } from './DashboardAlertCard';
import { DomainCard, PlanCard, UsersCard } from './SummaryCards';
import { useDismissedDashboardAlerts } from './useDismissedDashboardAlerts';

export const DASHBOARD_SCREEN_COPY = {
  emptyTitle: 'No organization',
  emptyMessage: 'There’s no organization for this account yet.',
} as const;

/**
 * `dashboard` has no entry, since this page is the dashboard. `satisfies` checks the names against
 * the known routes yet keeps their literal types for `navigate`.
 */
const ROUTES = {
  domain: 'WorkspaceDomain',
  users: 'WorkspaceUsers',
  billing: 'WorkspaceBilling',
  security: 'WorkspaceSecurity',
} as const satisfies Partial<Record<WorkspaceSection, keyof RouteParams>>;

/** The start page of the administration area: alerts, then the domain, the users and the plan. */
export function WorkspaceDashboard({
  navigation,
}: NativeStackScreenProps<RouteParams, 'WorkspaceDashboard'>) {
  const organization = useWorkspace();
  const { canAccess, role, workspace, workspaceId, overview, isLoading, isFetching, error } = organization;
  const { refetch } = organization;
  const pull = usePullToRefresh(isFetching, refetch);
  const { dismissedIds, dismiss } = useDismissedDashboardAlerts();
  const today = useToday();
  // `today` is a dependency because expiry alerts change with the date alone: without it, a domain
  // going from 8 to 7 days left would keep the milder alert until something else changed.
  const alerts = useMemo(
    () => buildDashboardAlerts({ overview, role, dismissedIds, now: today }),
    [overview, role, dismissedIds, today],
  );
  const cards = useMemo(
    () => ({
      domain: buildDashboardDomainCardData(overview, today),
      users: buildDashboardUsersCardData(overview),
      plan: buildDashboardPlanCardData(overview),
    }),
    [overview, today],
  );
  const viewMode = resolveDashboardViewMode(workspace?.deletionScheduledAt, overview);

  // The role is checked on each tap, since the domain and users cards draw their buttons without
  // asking for it. Ruling out `dashboard` first also narrows the type to the keys of `ROUTES`.
  const open = (section: WorkspaceSection) => {
    if (section !== 'dashboard' && canOpenWorkspaceSection(role, section)) {
      navigation.navigate(ROUTES[section]);
    }
  };
  const close = (alertId: string) => {
    // The next alert moves under the finger, with its "Close" in the same place: ignore a second tap.
    shieldTaps();
    // Has to come before `dismiss`, as it animates only the next layout change, the one in which
    // the alert disappears.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    dismiss(alertId);
  };

  // Once read, the overview stays on screen even if a refresh fails.
  const isMissing = canAccess && !overview;
  // Empty means that `workspaceId` is known to be null, with no load running and no error. If it's
  // set but there's neither an overview nor an error, the screen below counts as loading, even
  // when `isLoading` is already false.
  const isEmpty = isMissing && !isLoading && !error && workspaceId === null;
  return (
    <WorkspaceScreen
      {...pull}
      {...DASHBOARD_SCREEN_COPY}
      error={isMissing ? error : undefined}
      isEmpty={isEmpty}
      isLoading={isMissing && !isEmpty && !error}
      onRetry={pull.onRefresh}
      section="dashboard"
      testID="workspace-dashboard"
      title={DASHBOARD_TITLE}
    >
      {alerts.length > 0 && (
        <View style={styles.stack} testID="dashboard-alerts">
          {alerts.map((alert) => (
            <DashboardAlertCard
              key={alert.id}
              alert={alert}
              onAction={({ target }) => open(target)}
              onDismiss={close}
            />
          ))}
        </View>
      )}
      <View style={styles.stack}>
        <DomainCard domain={cards.domain} viewMode={viewMode} onViewDomain={() => open('domain')} />
        <UsersCard
          users={cards.users}
          viewMode={viewMode}
          onManageUsers={() => open('users')}
          onAddUser={() => canCreateMember(role) && navigation.navigate('WorkspaceCreateMember')}
        />
        <PlanCard
          plan={cards.plan}
          viewMode={viewMode}
          onViewBilling={canManageWorkspaceBilling(role) ? () => open('billing') : undefined}
        />
      </View>
    </WorkspaceScreen>
  );
}

const styles = StyleSheet.create({ stack: { gap: 12 } });

/*
 * Draws the three summary cards of the dashboard, for the domain, the users and the plan. Their
 * data comes ready-made from the builders in `cards.ts`, so the components here only turn it into
 * colours, labels and buttons. Taps go back through callbacks, which leaves navigation and role
 * checks to the screen. The view mode reaches all three cards: it shortens button labels through
 * one shared helper and removes the button for adding users.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { BillingHandoff, StatusBadge } from '../kit';
import {
  DASHBOARD_CARD_ACTION_LABELS,
  DASHBOARD_CARD_TITLES,
  type DashboardDomainCardData,
  type DashboardPlanCardData,
  type DashboardUsersCardData,
  type DashboardUsersMetric,
  type DashboardViewMode,
  formatAddressCount,
} from './cards';
import { DashboardButton } from './DashboardButton';
import { DashboardCard } from './DashboardCard';
import {
  DASHBOARD_FOOTER_BUTTON_STYLE,
  DASHBOARD_TILE_COLORS,
  DOMAIN_BADGE_TONES,
  dashboardTextStyles,
  getToneColor,
} from './dashboardStyles';

/**
 * Taken from the label table itself, so a label key that isn't in the table fails to compile.
 */
type ActionLabel = keyof typeof DASHBOARD_CARD_ACTION_LABELS;

/** While the organisation is being deleted, its cards only offer "View". */
const getLabel = (label: ActionLabel, viewMode: DashboardViewMode) =>
  DASHBOARD_CARD_ACTION_LABELS[viewMode === 'softDeleted' ? 'view' : label];

interface DomainCardProps {
  /**
   * With no domain on record the builder still supplies this, with a dash as the name, 0 addresses
   * and no badge, so the card never has to check for a missing domain.
   */
  domain: DashboardDomainCardData;
  viewMode: DashboardViewMode;
  /**
   * Required, unlike `onViewBilling` below: the button is drawn for every role, and the screen
   * decides on the tap whether the section opens.
   */
  onViewDomain: () => void;
}

/**
 * Two separate fields set the colours: `isMuted` dims the name, while `detailTone` colours only
 * the text after the bullet. A suspended domain, for example, has a dimmed name but a detail in
 * the default tone. A null badge leaves the right side of the header empty. A long name is cut in
 * the middle, so both its beginning and its ending stay readable.
 */
export function DomainCard({ domain, viewMode, onViewDomain }: DomainCardProps) {
  const { colors } = useTheme();
  const { badge, name, isMuted, addressCount, detail, detailTone } = domain;
  return (
    <DashboardCard
      title={DASHBOARD_CARD_TITLES.domain}
      icon="domain"
      iconColor={DASHBOARD_TILE_COLORS.domain}
      testID="dashboard-card-domain"
      headerRight={
        badge && (
          <StatusBadge
            label={badge.label}
            tone={DOMAIN_BADGE_TONES[badge.variant]}
            testID="dashboard-domain-status"
          />
        )
      }
      footer={
        <DashboardButton
          title={getLabel('viewDomain', viewMode)}
          onPress={onViewDomain}
          style={DASHBOARD_FOOTER_BUTTON_STYLE}
          testID="dashboard-domain-view-button"
        />
      }
    >
      <Typography
        color={isMuted ? colors.textTertiary : colors.textPrimary}
        ellipsizeMode="middle"
        numberOfLines={1}
        style={dashboardTextStyles.headline}
        weight="500"
      >
        {name}
      </Typography>
      <View style={styles.details} testID="dashboard-domain-detail">
        <Typography color={colors.textTertiary} style={dashboardTextStyles.detail}>
          {formatAddressCount(addressCount)} •
        </Typography>
        <Typography color={getToneColor(detailTone, colors)} style={dashboardTextStyles.detail}>
          {detail}
        </Typography>
      </View>
    </DashboardCard>
  );
}

interface UsersCardProps {
  users: DashboardUsersCardData;
  viewMode: DashboardViewMode;
  onManageUsers: () => void;
  /**
   * Reachable only in the default view, since the button that calls it isn't drawn during a
   * deletion.
   */
  onAddUser: () => void;
}

/**
 * The number of metrics varies, so the grid wraps: active and paid come even at 0, the others only
 * above 0. The second button can skip `getLabel`, because it exists only in the default mode,
 * where the label would be the same.
 */
export function UsersCard({ users, viewMode, onManageUsers, onAddUser }: UsersCardProps) {
  return (
    <DashboardCard
      title={DASHBOARD_CARD_TITLES.users}
      icon="users"
      iconColor={DASHBOARD_TILE_COLORS.users}
      testID="dashboard-card-users"
      footer={
        <>
          <DashboardButton
            title={getLabel('manageUsers', viewMode)}
            onPress={onManageUsers}
            style={DASHBOARD_FOOTER_BUTTON_STYLE}
            testID="dashboard-users-manage-button"
          />
          {viewMode === 'default' && (
            <DashboardButton
              title={DASHBOARD_CARD_ACTION_LABELS.addUser}
              onPress={onAddUser}
              style={DASHBOARD_FOOTER_BUTTON_STYLE}
              testID="dashboard-users-add-button"
            />
          )}
        </>
      }
    >
      <View style={styles.metrics}>
        {users.metrics.map((metric) => (
          <Metric key={metric.key} metric={metric} />
        ))}
      </View>
    </DashboardCard>
  );
}

/**
 * `accessible` joins label and value into one element for screen readers, read as "Ghost seats: 2"
 * instead of two loose texts. The metric is passed as a whole object because its `key` field
 * couldn't be spread into props: React keeps a prop of that name for itself.
 */
function Metric({ metric: { key, label, value, tone } }: { metric: DashboardUsersMetric }) {
  const { colors } = useTheme();
  return (
    <View
      accessible
      accessibilityLabel={`${label}: ${value}`}
      style={styles.metric}
      testID={`dashboard-users-metric-${key}`}
    >
      <Typography color={colors.textTertiary} style={dashboardTextStyles.detail}>
        {label}
      </Typography>
      <Typography color={tone === 'error' ? colors.statusErrorMessage : colors.textPrimary} variant="h1">
        {value}
      </Typography>
    </View>
  );
}

interface PlanCardProps {
  plan: DashboardPlanCardData;
  viewMode: DashboardViewMode;
  /** Missing if the role may not see payments. */
  onViewBilling?: () => void;
}

/**
 * The presence of `onViewBilling` stands for the permission. Without it both the footer and the
 * billing handoff vanish, while the plan's name and status remain, so a caller must pass undefined
 * and not an empty function.
 */
export function PlanCard({ plan, viewMode, onViewBilling }: PlanCardProps) {
  const { colors } = useTheme();
  return (
    <DashboardCard
      title={DASHBOARD_CARD_TITLES.plan}
      icon="plan"
      iconColor={DASHBOARD_TILE_COLORS.plan}
      testID="dashboard-card-plan"
      footer={
        onViewBilling && (
          <DashboardButton
            title={getLabel('viewBilling', viewMode)}
            onPress={onViewBilling}
            style={DASHBOARD_FOOTER_BUTTON_STYLE}
            testID="dashboard-plan-billing-button"
          />
        )
      }
    >
      <Typography
        numberOfLines={1}
        style={dashboardTextStyles.headline}
        testID="dashboard-plan-name"
        weight="500"
      >
        {plan.planLabel}
      </Typography>
      {plan.statusLabel && (
        <Typography
          color={getToneColor(plan.statusTone, colors)}
          style={dashboardTextStyles.detail}
          testID="dashboard-plan-status"
        >
          {plan.statusLabel}
        </Typography>
      )}
      {onViewBilling && <BillingHandoff testID="dashboard-billing-handoff" />}
    </DashboardCard>
  );
}

/**
 * Two metrics of 50% fill a row exactly. The space between them is padding inside each metric,
 * because a `columnGap` would push the pair over 100% and wrap every metric onto its own row.
 */
const styles = StyleSheet.create({
  details: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 },
  metrics: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  metric: { width: '50%', paddingRight: 8 },
});

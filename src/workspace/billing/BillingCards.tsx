/*
 * Draws the plan card and the seats card of the billing page from values that were worked out
 * beforehand. The plan card shows either the plan with its badge and summary or a text saying that
 * there is none. The seats card lists those figures that are present.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { RowDivider, SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { StatusBadge, WorkspaceSectionCard } from '../kit';
import type { WorkspaceSeats } from '../types';
import { BILLING_COPY, type BillingViewModel } from './billingView';

/**
 * The body is one accessible element, so a screen reader reads it in one go. Missing parts drop
 * out of its label: a plan 'Standard' without a badge and with the summary 'Plan ends on March 5,
 * 2026' is read as 'Standard, Plan ends on March 5, 2026'.
 */
export function CurrentPlanCard({ plan }: Pick<BillingViewModel, 'plan'>) {
  const { colors } = useTheme();
  const { noPlanTitle, noPlanMessage } = BILLING_COPY;
  return (
    <WorkspaceSectionCard title={BILLING_COPY.currentPlanTitle} testID="billing-current-plan">
      {plan ? (
        <View
          accessible
          accessibilityLabel={[plan.name, plan.status?.label, plan.summary].filter(Boolean).join(', ')}
          style={styles.body}
        >
          <View style={styles.headline}>
            <Typography
              numberOfLines={2}
              style={styles.name}
              testID="billing-current-plan-name"
              variant="h3"
              weight="600"
            >
              {plan.name}
            </Typography>
            {plan.status && <StatusBadge {...plan.status} testID="billing-plan-status" />}
          </View>
          {plan.summary && (
            <Typography color={colors.textSecondary} testID="billing-next-payment" variant="body2">
              {plan.summary}
            </Typography>
          )}
        </View>
      ) : (
        <View accessible accessibilityLabel={`${noPlanTitle}. ${noPlanMessage}`} style={styles.body}>
          <Typography color={colors.textSecondary} weight="600">
            {noPlanTitle}
          </Typography>
          <Typography color={colors.textSecondary} variant="body2">
            {noPlanMessage}
          </Typography>
        </View>
      )}
    </WorkspaceSectionCard>
  );
}

export function SeatsCard({ seats }: { seats: WorkspaceSeats }) {
  // The order of this list is the order of the rows.
  const figures: [label: string, count: number | undefined][] = [
    [BILLING_COPY.seatsInUse, seats.used],
    [BILLING_COPY.seatsPaid, seats.paid],
    [BILLING_COPY.seatsLimit, seats.limit],
  ];
  // The filter runs before the rows are numbered, so the first row shown has no divider above it:
  // if the used seats are missing, the paid ones get place 0. A count of 0 is a number and keeps
  // its row. Without any figures, the card has its title alone.
  return (
    <WorkspaceSectionCard title={BILLING_COPY.seatsTitle} testID="billing-seats">
      {figures
        .filter(([, count]) => typeof count === 'number')
        .map(([label, count], place) => (
          <Fragment key={label}>
            {place > 0 && <RowDivider />}
            <SettingsCardRow label={label} value={String(count)} />
          </Fragment>
        ))}
    </WorkspaceSectionCard>
  );
}

/**
 * The name may shrink, so a long one wraps and leaves room for the badge beside it.
 */
const styles = StyleSheet.create({
  body: { gap: 6, padding: 16 },
  headline: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flexShrink: 1 },
});

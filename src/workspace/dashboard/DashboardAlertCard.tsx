/*
 * Draws one dashboard alert as a card with an icon, a title and a message, and, if the alert asks
 * for them, a billing handoff, action buttons and a close button. The severity decides the glyph
 * and the colours. The card keeps no state: presses go to the parent through the two callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { BillingHandoff } from '../kit';
import type { DashboardAlert, DashboardAlertAction } from './alerts';
import { DashboardButton } from './DashboardButton';
import { DashboardIconTile } from './DashboardIconTile';
import { ALERT_GLYPHS, DASHBOARD_ALERT_CLOSE_LABEL, DASHBOARD_ALERT_TILE_COLORS } from './dashboardStyles';

interface DashboardAlertCardProps {
  alert: DashboardAlert;
  /**
   * Receives the whole action and not just its target, so the parent needn't look it up.
   */
  onAction: (action: DashboardAlertAction) => void;
  /**
   * Receives the alert's id. The card doesn't hide itself, so it stays until the parent stops
   * rendering it.
   */
  onDismiss: (alertId: string) => void;
}

export function DashboardAlertCard({ alert, onAction, onDismiss }: DashboardAlertCardProps) {
  const { id, title, message, severity, dismissible, actions, showBillingHandoff } = alert;
  const { colors } = useTheme();
  // A warning keeps the ordinary border; it stands out by its tile alone.
  const borderColor = severity === 'critical' ? colors.statusErrorMessage : colors.borderDividerStroke;
  // Two severities have fixed colours, and the others take the theme's secondary icon colour. The
  // comparison also narrows the type to the two names that are looked up.
  const tileColor =
    severity === 'critical' || severity === 'warning'
      ? DASHBOARD_ALERT_TILE_COLORS[severity]
      : colors.iconSecondary;
  // An action's target serves as its key and as part of its test ID, so targets have to be unique
  // within one alert. The close button comes last and lies over the card, outside the column of
  // the other parts, so it takes no row of its own.
  return (
    <View
      accessibilityRole="alert"
      style={[styles.card, { backgroundColor: colors.bgSurface, borderColor }]}
      testID={`dashboard-alert-${id}`}
    >
      <View style={[styles.head, dismissible && styles.besideClose]}>
        <DashboardIconTile name={ALERT_GLYPHS[severity]} color={tileColor} />
        <Typography style={styles.title} weight="600">
          {title}
        </Typography>
      </View>
      <Typography variant="description">{message}</Typography>
      {showBillingHandoff && <BillingHandoff testID="dashboard-billing-handoff" />}
      {actions.length > 0 && (
        <View style={styles.actions}>
          {actions.map((action) => (
            <DashboardButton
              key={action.target}
              title={action.label}
              variant={action.variant}
              onPress={() => onAction(action)}
              testID={`dashboard-alert-action-${id}-${action.target}`}
            />
          ))}
        </View>
      )}
      {dismissible && (
        <Touchable
          accessibilityLabel={DASHBOARD_ALERT_CLOSE_LABEL}
          hitSlop={10}
          onPress={() => onDismiss(id)}
          style={styles.close}
          testID={`dashboard-alert-close-${id}`}
        >
          <Icon name="close" color={colors.iconSecondary} size={20} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * The close button is 28 wide and sits 12 from the edge, so it reaches 40 into the card. The
 * padding of 16 and the head's extra 32 keep 48 free, which leaves 8 between title and button. Its
 * hit slop of 10 stays below the offset of 12, so the touch area of 48 × 48 lies within the card.
 * Change these numbers together.
 */
const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderWidth: 1, borderRadius: 20 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  besideClose: { paddingRight: 32 },
  title: { flex: 1, fontSize: 18 },
  actions: { gap: 8 },
  close: {
    position: 'absolute',
    top: 12,
    right: 12,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

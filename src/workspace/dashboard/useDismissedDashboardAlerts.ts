/*
 * Connects the dismissals to React for the current account key, so that closing an alert renders
 * the users of this hook again.
 */
import { useCallback, useSyncExternalStore } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { dismissDashboardAlert, getDismissedDashboardAlertIds, listenToDismissals } from './dismissals';

export function useDismissedDashboardAlerts() {
  const accountKey = useAppSelector(userSelectors.getMailOwnerId) ?? '';
  // React compares snapshots by reference, so the getter must not build a new set.
  const dismissedIds = useSyncExternalStore(listenToDismissals, () =>
    getDismissedDashboardAlertIds(accountKey),
  );
  const dismiss = useCallback((alertId: string) => dismissDashboardAlert(accountKey, alertId), [accountKey]);
  return { dismissedIds, dismiss };
}

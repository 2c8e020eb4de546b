/*
 * Keeps the closed alerts in memory per account key, and replaces the map and the set instead of
 * changing them, so that a new reference marks a change.
 */
import { createSignal } from '@/platform/signal';

/** The alerts that each account has closed, until the application restarts. */
const dismissed = createSignal<ReadonlyMap<string, ReadonlySet<string>>>(new Map());

/**
 * Shared, so that repeated reads for an account without dismissals return the same reference.
 */
const NOTHING: ReadonlySet<string> = new Set();

export const getDismissedDashboardAlertIds = (accountKey: string): ReadonlySet<string> =>
  dismissed.get().get(accountKey) ?? NOTHING;

export function dismissDashboardAlert(accountKey: string, alertId: string): void {
  const ids = getDismissedDashboardAlertIds(accountKey);
  if (ids.has(alertId)) return;
  dismissed.set(new Map(dismissed.get()).set(accountKey, new Set([...ids, alertId])));
}

export const resetDismissedDashboardAlerts = (): void => dismissed.set(new Map());

export const listenToDismissals = dismissed.listen;

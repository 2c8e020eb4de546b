import { getAnalytics, logEvent, setAnalyticsCollectionEnabled } from '@react-native-firebase/analytics';
import { getApps } from '@react-native-firebase/app';
import type { AnalyticsParams, LoggedEvent } from './analytics';

export type { AnalyticsParams, LoggedEvent } from './analytics';

/** A build without the Firebase file sends no events. That is no failure. */
const hasService = () => getApps().length > 0;

/** Rejects when the analytics library fails. */
export async function setAnalyticsEnabled(enabled: boolean): Promise<void> {
  if (hasService()) await setAnalyticsCollectionEnabled(getAnalytics(), enabled);
}

export async function logAnalyticsEvent(name: string, params: AnalyticsParams): Promise<void> {
  if (hasService()) await logEvent(getAnalytics(), name, params);
}

/** The phone sends its events to the analytics service and keeps none. */
export function getLoggedEvents(): readonly LoggedEvent[] {
  return [];
}

import { getAnalytics, logEvent, setAnalyticsCollectionEnabled } from '@react-native-firebase/analytics';
import type { AnalyticsParams, LoggedEvent } from './analytics';

export type { AnalyticsParams, LoggedEvent } from './analytics';

/** Rejects when the service behind it can't be reached. */
export async function setAnalyticsEnabled(enabled: boolean): Promise<void> {
  await setAnalyticsCollectionEnabled(getAnalytics(), enabled);
}

export async function logAnalyticsEvent(name: string, params: AnalyticsParams): Promise<void> {
  await logEvent(getAnalytics(), name, params);
}

/** The phone hands its events on and keeps none. */
export function getLoggedEvents(): readonly LoggedEvent[] {
  return [];
}

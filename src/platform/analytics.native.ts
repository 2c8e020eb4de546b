import { getAnalytics, logEvent, setAnalyticsCollectionEnabled } from '@react-native-firebase/analytics';
import { getApps } from '@react-native-firebase/app';
import type { AnalyticsParams, LoggedEvent } from './analytics';

export type { AnalyticsParams, LoggedEvent } from './analytics';

/** A build without the file of its analytics service counts nothing, and that is no failure. */
const hasService = () => getApps().length > 0;

/** Rejects when the service behind it can't be reached. */
export async function setAnalyticsEnabled(enabled: boolean): Promise<void> {
  if (hasService()) await setAnalyticsCollectionEnabled(getAnalytics(), enabled);
}

export async function logAnalyticsEvent(name: string, params: AnalyticsParams): Promise<void> {
  if (hasService()) await logEvent(getAnalytics(), name, params);
}

/** The phone hands its events on and keeps none. */
export function getLoggedEvents(): readonly LoggedEvent[] {
  return [];
}

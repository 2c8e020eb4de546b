import { addToDevice } from './vorlixDevice';

export type AnalyticsParams = Record<string, string | number | boolean>;

export interface LoggedEvent {
  name: string;
  params: AnalyticsParams;
}

/** A browser sends its events nowhere. The newest stay in memory, where tests read them. */
const KEPT_EVENTS = 500;
const loggedEvents: LoggedEvent[] = [];
let isCollecting = false;

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ analyticsEvents: loggedEvents });

/** Rejects when the analytics library fails. */
export async function setAnalyticsEnabled(enabled: boolean): Promise<void> {
  isCollecting = enabled;
}

export async function logAnalyticsEvent(name: string, params: AnalyticsParams): Promise<void> {
  if (!isCollecting) return;
  loggedEvents.push({ name, params: { ...params } });
  if (loggedEvents.length > KEPT_EVENTS) loggedEvents.shift();
}

export function getLoggedEvents(): readonly LoggedEvent[] {
  return loggedEvents;
}

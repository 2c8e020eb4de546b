import { AppState as Device } from 'react-native';
import type { AppState } from './appState';
import { replaceRememberedOffsets } from './rememberedOffsets.native';

/** The device says "unknown" before its first report. A process without a screen is in the background. */
const toAppState = (state: string | null): AppState =>
  state === 'active' || state === 'inactive' ? state : 'background';

export const getAppState = (): AppState => toAppState(Device.currentState);

const MINUTE_MS = 60_000;

let isZoneFollowed = false;

/** Registered before all listeners, so that those write times in the zone in which the user opens the application. */
function followZone(): void {
  if (isZoneFollowed) return;
  isZoneFollowed = true;
  // A push message may have started this process before the journey.
  replaceRememberedOffsets();
  Device.addEventListener('change', (state) => {
    if (state === 'active') replaceRememberedOffsets();
  });
  // The phone may also arrive while the application is open.
  setInterval(replaceRememberedOffsets, MINUTE_MS);
}

export function onAppStateChange(listener: (state: AppState) => void): () => void {
  followZone();
  const subscription = Device.addEventListener('change', (state) => listener(toAppState(state)));
  return () => subscription.remove();
}

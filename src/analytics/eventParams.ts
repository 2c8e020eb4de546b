/*
 * Turns the arguments of analytics calls into the names and values that are sent.
 */
import type { AnalyticsParams } from '@/platform/analytics';

type Argument = string | number | boolean | null | undefined;

/** Renames an event's arguments for sending: `recipientCount` becomes "recipient_count". Missing ones are left out. */
export function toEventParams(args: Record<string, Argument>): AnalyticsParams {
  const params: AnalyticsParams = {};
  for (const [name, value] of Object.entries(args)) {
    // Only null and undefined go: `{ resultsCount: 0, userId: null }` becomes `{ results_count: 0
    // }`.
    if (value === undefined || value === null) continue;
    // Each capital gets its own underscore, so `messageID` would become "message_i_d".
    params[name.replace(/[A-Z]/g, (capital) => `_${capital.toLowerCase()}`)] = value;
  }
  return params;
}

/**
 * A plain object would also find inherited names such as "constructor"; a Map finds only these
 * three.
 */
const BIOMETRY_TYPES = new Map([
  ['FaceID', 'face_id'],
  ['TouchID', 'touch_id'],
  ['Biometrics', 'biometrics'],
]);

export function toBiometryType(type: string | null | undefined): string {
  return BIOMETRY_TYPES.get(type ?? '') ?? 'unknown';
}

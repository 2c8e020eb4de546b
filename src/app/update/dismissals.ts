/*
 * Remembers how often the user has dismissed a recommended update. A single record holds one
 * version and its count, so a dismissal of another version replaces it.
 */
import * as v from 'valibot';
import { type KeyValueStore, openKeyValueStore } from '@/platform/keyValueStore';
import { isVersionLessThan } from './versions';

export const RECOMMENDED_UPDATE_DISMISSAL_LIMIT = 5;
const KEY = 'recommended-update-dismissal-state';

const RECORD = v.object({ version: v.string(), dismissCount: v.number() });
type RecommendedDismissalState = v.InferOutput<typeof RECORD>;

/**
 * The store is opened at the first use and then kept.
 */
let opened: KeyValueStore | undefined;
const getStore = () => (opened ??= openKeyValueStore('app-update-dismissals'));

function readRecord(): RecommendedDismissalState | null {
  try {
    const record = v.parse(RECORD, JSON.parse(getStore().getString(KEY) ?? ''));
    // A negative count would allow more invitations than the limit, so it is raised to 0.
    return { ...record, dismissCount: Math.max(0, record.dismissCount) };
  } catch {
    return null; // missing or damaged: the user may be invited once more
  }
}

/** After several dismissals the user is invited again only for a newer version. */
export function canShowRecommendedUpdateSheet(version: string): boolean {
  const record = readRecord();
  // With 2.0.0 recorded five times, 2.1.0 returns true here. 2.0.0 and the older 1.9.0 go on to
  // the count, where 5 < 5 is false.
  if (!record || isVersionLessThan(record.version, version)) return true;
  return record.dismissCount < RECOMMENDED_UPDATE_DISMISSAL_LIMIT;
}

export function recordRecommendedUpdateDismissal(version: string): RecommendedDismissalState {
  const record = readRecord();
  const dismissCount = record?.version === version ? record.dismissCount + 1 : 1;
  const next = { version, dismissCount };
  try {
    getStore().set(KEY, JSON.stringify(next));
  } catch (error) {
    // A failed write does not stop the sheet from closing; the count simply isn't kept.
    console.warn('[Update] The dismissal could not be stored:', error);
  }
  return next;
}

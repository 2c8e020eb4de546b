import { attempt, readJson, writeJson } from '@/platform/deviceCache';
import { openKeyValueStore } from '@/platform/keyValueStore';

/**
 * Records which trips have shown their first animation on this device. The record remains when accounts sign out, so it
 * holds only hashes.
 */

const SEEN_KEY = 'trip-intro-seen';
const MAX_TRIPS = 200;

/** Without storage the first animation plays again each time. Nothing else is lost. */
const store = attempt(() => openKeyValueStore('smart-cards'), undefined);

function hash(key: string): string {
  let value = 5381;
  for (let index = 0; index < key.length; index += 1) value = (value * 33 + key.charCodeAt(index)) >>> 0;
  return value.toString(36);
}

/** The hashes, oldest first. */
function readSeen(): unknown[] {
  const seen = store && readJson(store, SEEN_KEY);
  return Array.isArray(seen) ? seen : [];
}

export const hasSeenIntro = (key: string): boolean => readSeen().includes(hash(key));

export function markIntroSeen(key: string): void {
  const trip = hash(key);
  const seen = [...readSeen().filter((entry) => entry !== trip), trip];
  if (store) writeJson(store, SEEN_KEY, seen.slice(-MAX_TRIPS));
}

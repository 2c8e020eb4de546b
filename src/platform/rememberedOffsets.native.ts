const DAY_MS = 24 * 60 * 60 * 1000;

/** Twice as many as the engine remembers: it may still know the first half from the last time. */
const MOMENTS = 64;

/**
 * Call this when the phone may have moved to another time zone. The engine remembers the offsets from UTC of the last 32
 * periods that it was asked for. Nothing tells it that the zone has changed, so it would go on writing the times of the
 * old one. Each of these moments makes it read an offset from the system, in place of an old one. Together they take far
 * less than a millisecond.
 */
export function replaceRememberedOffsets(): void {
  // Two months apart: the engine extends a period to moments that lie within a few weeks of it.
  for (let moment = 0; moment < MOMENTS; moment += 1) new Date(moment * 60 * DAY_MS).getTimezoneOffset();
}

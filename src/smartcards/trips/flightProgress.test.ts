/*
 * Takes one flight from before its countdown to its landing, with `now` passed in as a number.
 */
import { expect, test } from 'vitest';
import { describeProgress } from './flightProgress';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const window = { departure: 100 * HOUR, arrival: 102 * HOUR, approximate: false };

// At 76 hours exactly 24 remain, which is not yet under the limit. Minutes round up, so ten
// seconds read as "1m".
test.each([
  [76 * HOUR, '2h'],
  [76 * HOUR + 30_000, 'in 24h'],
  [100 * HOUR - 10_000, 'in 1m'],
  [100 * HOUR, '2h left'],
  [101 * HOUR - MINUTE, '1h 1m left'],
  [102 * HOUR - 30_000, '1m left'],
  [102 * HOUR, 'Landed'],
])('at %i its picture says "%s"', (now, text) => expect(describeProgress(window, '2h', now)).toBe(text));

test('a flight without times shows its duration', () => expect(describeProgress(null, '2h', 0)).toBe('2h'));

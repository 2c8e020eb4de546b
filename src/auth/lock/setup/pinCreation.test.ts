/*
 * Tests the PIN reducer without a screen or real timers. Each case is a string of keys that `play`
 * feeds through the reducer one by one, starting from the initial state; the stage, digits and
 * error at the end are then compared.
 */
import { expect, test } from 'vitest';
import {
  getNextStepDelay,
  type PinCreation,
  type PinCreationEvent,
  reducePinCreation,
  startPinCreation,
} from './pinCreation';

/** Digits, "<" for the delete key, "." for the timed step, "b" for the back button. */
function play(keys: string): PinCreation {
  const events: Record<string, PinCreationEvent> = {
    '<': { type: 'delete' },
    '.': { type: 'next' },
    b: { type: 'back' },
  };
  // A key that isn't in `events` counts as a digit.
  return [...keys].reduce<PinCreation>(
    (state, key) => reducePinCreation(state, events[key] ?? { type: 'digit', digit: key }),
    startPinCreation,
  );
}

const MISMATCH = 'PIN codes do not match';

// In '1234.1235.<4.' the refused 1235 stays editable: the delete key leaves 123, the 4 makes 1234,
// and the last step finds a match.
test.each([
  ['12<3', 'create', '13', ''],
  ['<', 'create', '', ''],
  ['12345', 'create', '1234', ''],
  ['1234<', 'create', '1234', ''],
  ['1234.', 'confirm', '', ''],
  ['1234.1234.', 'created', '1234', ''],
  ['1234.1234.5<.', 'created', '1234', ''],
  ['1234.1235.', 'confirm', '1235', MISMATCH],
  ['1234.1235.6', 'confirm', '1235', ''],
  ['1234.1235.<', 'confirm', '123', ''],
  ['1234.1235..', 'confirm', '', ''],
  ['1234.1235..1234.', 'created', '1234', ''],
  ['1234.1235.<4.', 'created', '1234', ''],
  ['1234.12b', 'create', '', ''],
  ['1234.b5678.5678.', 'created', '5678', ''],
])('%s', (keys, stage, digits, error) => {
  expect(play(keys)).toMatchObject({ stage, entry: { digits, error } });
});

test('only a full entry moves on by itself, and a refused one stands longer', () => {
  expect(['123', '1234', '1234.1235.', '1234.1234.'].map((keys) => getNextStepDelay(play(keys)))).toEqual([
    null,
    400,
    1500,
    null,
  ]);
});

/*
 * Plays short stories of stream events and pauses against `readSummary` and checks how each
 * summary ends. The mocked `openStream` hands its listeners to the shared `stream` object, through
 * which the test then speaks as the service. Fake timers make the pauses pass at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StreamEnd } from '@/api/streams/stream';
import type { StoreAccess } from '@/store/state';
import { readSummary, SUMMARY_FAILURES } from './summaryReading';

/**
 * Vitest moves `vi.mock` above the imports, so the object its factory uses has to be hoisted too.
 */
const stream = vi.hoisted(() => ({
  onData: (_data: string) => {},
  onEnd: (_end: string) => {},
  isOpen: false,
}));
vi.mock('@/api/streams/stream', () => ({
  openStream: (_store: unknown, listeners: Pick<typeof stream, 'onData' | 'onEnd'>) => {
    Object.assign(stream, listeners, { isOpen: true });
    return () => {
      stream.isOpen = false;
    };
  },
}));
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const text = (delta: string) => JSON.stringify({ type: 'response.output_text.delta', delta });
const EMPTY = text('');
const ALIVE = JSON.stringify({ type: 'response.created' });
const { timeout, connection, refusal, length } = SUMMARY_FAILURES;
/**
 * Exceeds the limit of 50,000 characters by itself. The piece is dropped whole, so the text before
 * it remains.
 */
const LONG = 'x'.repeat(50_001);

/** Texts are events of the stream, numbers are milliseconds without any event. */
type Story = (string | number | { end: StreamEnd })[];

// In the silent story 4900 ms stay below the 5000 allowed between texts, and "b" starts the wait
// anew. Signs of life don't: 14,000 + 1000 ms reach the 15,000 allowed for the first text.
test.each<[string, Story, string, string | undefined]>([
  ['that is complete', [text('a'), text('b'), '[DONE]'], 'ab', undefined],
  ['that falls silent', [text('a'), 4900, text('b'), 5000], 'ab', undefined],
  ['with signs of life but no text', [ALIVE, 14_000, ALIVE, 1000], '', timeout],
  ['that the service gives up', [text('a'), '{"type":"response.failed"}'], 'a', undefined],
  ['that the service refuses', ['{"type":"error"}'], '', refusal],
  ['without any text', ['[DONE]'], '', refusal],
  ['of nothing but empty pieces', Array(10).fill(EMPTY), '', refusal],
  [
    'with empty pieces in between',
    [...Array(9).fill(EMPTY), text('a'), ...Array(9).fill('no record'), ALIVE, text('b'), '[DONE]'],
    'ab',
    undefined,
  ],
  ['whose connection is lost', [{ end: 'failed' }], '', connection],
  ['whose connection is lost at the end', [text('a'), { end: 'failed' }], 'a', undefined],
  ['that grows too long', [text('a'), text(LONG)], 'a', length],
])('a summary %s', (_case, story, html, failure) => {
  const ends: unknown[] = [];
  readSummary({} as StoreAccess, 'A message', { onText: () => {}, onEnd: (...end) => ends.push(end) });
  for (const step of story) {
    // Fails a story that ends before its last step.
    expect(ends).toEqual([]);
    if (typeof step === 'number') vi.advanceTimersByTime(step);
    else if (typeof step === 'string') stream.onData(step);
    else stream.onEnd(step.end);
  }
  expect(ends).toEqual([[html, failure]]);
  expect(stream.isOpen).toBe(false);
  // A timer that was left running would report a second end within this minute.
  vi.advanceTimersByTime(60_000);
  expect(ends).toHaveLength(1);
});

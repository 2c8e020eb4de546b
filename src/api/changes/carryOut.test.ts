/*
 * Runs `carryOut` against a pretend service under fake timers and checks what was sent, what the
 * service holds and what the user is told, each with its second. `put` starts a change whose
 * `Trouble` says when the answer arrives, whether it is an error, and when the service really
 * makes the change. The service's state is the single value `held`, and `holds` answers questions
 * by comparing it with the wish. A switch of accounts and a lost network are played by changing
 * shared variables, which `beforeEach` resets. Nothing moves until a test advances the clock, so
 * changes are started without awaiting them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Vitest moves `vi.mock` above the imports, so the state that its factory uses has to be hoisted
 * too.
 */
const network = vi.hoisted(() => ({ listeners: new Set<(online: boolean) => void>(), isOnline: true }));
vi.mock('@/platform/connectivity', () => ({
  isOnline: () => network.isOnline,
  onConnectivityChange: (listener: (online: boolean) => void) => {
    network.listeners.add(listener);
    return () => network.listeners.delete(listener);
  },
}));

import type { ApiError } from '../types';
import { type Change, carryOut, tellEnd, waitForEnd } from '.';

/** Errors as the transport returns them. */
const LOST: ApiError = { status: 'FETCH_ERROR' };
const LATE: ApiError = { status: 'TIMEOUT_ERROR' };
const OUTAGE: ApiError = { status: 503, data: { error: 'Service Unavailable' } };
const GATEWAY_GAVE_UP: ApiError = { status: 504 };
/**
 * Has no `data`, so it counts as a lost answer and the service is asked. `REFUSED` has `data` and
 * isn't in `whenRepeated`, so it is final at once.
 */
const FIREWALL: ApiError = { status: 403, error: '<html>' };
const REFUSED: ApiError = { status: 400, data: { error: 'Wrong' } };
/**
 * Its status is in the `whenRepeated` that `put` passes, so this refusal leads to a question as
 * well.
 */
const GONE: ApiError = { status: 404, data: { error: 'Not found' } };

/**
 * Each change keeps the object that was here when it started. Setting `isHere` to false makes that
 * account leave; a new object is the next account.
 */
let account = { isHere: true };
let begin = 0;
const seconds = () => Math.round((Date.now() - begin) / 1000);
/**
 * Takes a second counted from `begin`, not a delay: at second 3, `at(21, …)` waits 18 seconds.
 */
const at = (second: number, happen: () => void) => setTimeout(happen, second * 1000 - (Date.now() - begin));
const setOnline = (isOnline: boolean) => {
  network.isOnline = isOnline;
  // Goes through a copy, because a listener may remove itself while it is called.
  for (const listener of [...network.listeners]) listener(isOnline);
};

/** The service's value, and the seconds at which it received requests for the change and questions about it. */
let held: string;
let sent: string[];
let asked: number[];
/**
 * While this returns false, `holds` answers null, as if the service could not be reached.
 */
let isServiceThere: () => boolean;
/** The messages that the user sees, with their second. */
let told: string[];

interface Trouble {
  /** The second at which the answer arrives. */
  answer?: number;
  error?: ApiError;
  /** The second at which the service makes the change. In a trouble with an error, undefined means never. */
  work?: number;
}

function put(wish: string, { answer = 0, error, work }: Trouble = {}, more: Partial<Change<string>> = {}) {
  const send = () =>
    new Promise<{ data?: string; error?: ApiError }>((resolve) => {
      sent.push(`${wish} ${seconds()}`);
      const sentAt = seconds();
      // Without an error and without `work`, the change is made when the answer arrives.
      if (work !== undefined || !error) {
        // Scheduled before the answer, so that with equal seconds the value is there first.
        // Otherwise the first question after a lost answer would get a "no", which is final for
        // `LOST`.
        at(sentAt + (work ?? answer), () => {
          held = wish;
        });
      }
      at(sentAt + answer, () => resolve(error ? { error } : { data: 'thanks' }));
    });
  const holds = async () => {
    asked.push(seconds());
    return isServiceThere() ? held === wish : null;
  };
  const owner = account;
  const guard = { isCurrent: () => owner.isHere };
  // `more` comes last, so a test can replace any of these, such as the subjects or `send`.
  const change = { subjects: ['setting'], guard, send, holds, whenRepeated: [404], ...more };
  const tell = (what: string) => () => void told.push(`${wish} ${what} ${seconds()}`);
  return carryOut(change).then((end) => {
    tellEnd(end, { done: tell('done'), failed: tell('failed'), unknown: tell('unknown') });
    return end;
  });
}

beforeEach(() => {
  vi.useFakeTimers();
  // Read after the fake timers are in place, since `seconds` compares it with the faked clock.
  begin = Date.now();
  account = { isHere: true };
  network.isOnline = true;
  held = 'before';
  sent = [];
  asked = [];
  told = [];
  isServiceThere = () => true;
});
afterEach(() => {
  // The queue of turns lives in the module and outlasts a test. Once the account has left, its
  // unfinished changes are no longer waited for, and their searches stop.
  account.isHere = false;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// With `LATE` at 15 and the work at 19, the question at 15 gets a "no" that isn't final, and the
// one 5 seconds later a "yes": done at 20. Without the work, the "no" becomes final 10 seconds
// after the answer, at 25.
test.each<[string, Trouble, string[]]>([
  ['is answered', { answer: 2 }, ['A done 2']],
  ['is refused', { error: REFUSED, answer: 1 }, ['A failed 1']],
  ['has lost its answer', { error: LOST, work: 0 }, ['A done 0']],
  ['never arrived', { error: LOST }, ['A failed 0']],
  ['was done, though the service was said to be out of order', { error: OUTAGE, work: 0 }, ['A done 0']],
  ['met an outage', { error: OUTAGE }, ['A failed 0']],
  ['was done behind a page that a firewall showed', { error: FIREWALL, work: 0 }, ['A done 0']],
  ['is done after its limit', { error: LATE, answer: 15, work: 19 }, ['A done 20']],
  ['is not done long after its limit', { error: LATE, answer: 15 }, ['A failed 25']],
  ['is done after a gateway gave up', { error: GATEWAY_GAVE_UP, answer: 5, work: 7 }, ['A done 10']],
  ['was repeated by the network, which brought the refusal', { error: GONE, work: 0 }, ['A done 0']],
  ['was done by another device with another result', { error: GONE }, ['A failed 0']],
])('a change that %s', async (_case, trouble, expected) => {
  void put('A', trouble);
  await vi.advanceTimersByTimeAsync(100_000);
  expect(told).toEqual(expected);
});

describe('without a network', () => {
  // The answer is lost at 1, and patience ends 3 seconds later, at 4. The network's return at 8
  // cuts the current pause short, so the next question is asked at once.
  test.each([
    ['was made', 0, 'done'],
    ['was not made', undefined, 'failed'],
  ])('the result is unknown at first, and then the change %s', async (_case, work, end) => {
    isServiceThere = () => network.isOnline;
    void put('A', { error: LOST, answer: 1, work });
    at(0.5, () => setOnline(false));
    at(8, () => setOnline(true));
    await vi.advanceTimersByTimeAsync(100_000);
    expect(told).toEqual(['A unknown 4', `A ${end} 8`]);
  });

  test('a change fails at once, since it never left the device', async () => {
    setOnline(false);
    void put('A', { error: LOST });
    await vi.advanceTimersByTimeAsync(0);
    expect([told, asked]).toEqual([['A failed 0'], []]);
  });

  test('a refusal that a repeated request gets counts only after the service could be asked', async () => {
    // Questions come at 0, 1, 3, 6 and 10, as the pause grows by a second each time. The one at 10
    // is the first to be answered.
    isServiceThere = () => seconds() >= 9;
    void put('A', { error: GONE, work: 0 });
    void put('B', { error: GONE }, { subjects: ['other'] });
    await vi.advanceTimersByTimeAsync(20_000);
    expect(told).toEqual(['A unknown 3', 'B unknown 3', 'A done 10', 'B failed 10']);
  });

  test('a question without an answer does not block the screen', async () => {
    void put('A', { error: LOST }, { holds: () => new Promise(() => {}) });
    await vi.advanceTimersByTimeAsync(3000);
    expect(told).toEqual(['A unknown 3']);
  });
});

test('if nothing shows whether a change was made, that is said after a lost answer only', async () => {
  const holds = async () => 'unclear' as const;
  // `B` ends as failed although its `holds` is unclear: after a plain refusal nobody asks.
  const changes = [put('A', { error: LOST }, { holds }), put('B', { error: REFUSED }, { holds })];
  await vi.advanceTimersByTimeAsync(1000);
  const sayMade = (say: (whether: string) => string) => void told.push(say('it was made'));
  const ends = await Promise.all(changes.map((change) => waitForEnd(change, sayMade)));
  expect(ends.map(({ kind }) => kind)).toEqual(['unclear', 'failed']);
  expect(told).toContain("We can't tell whether it was made. Please try again.");
});

describe('changes of one subject', () => {
  test('are sent in order, each after the result of the one before', async () => {
    void put('A', { answer: 3 });
    // Sent at 3, given up at 18, made at 21. The questions at 18 and 23 find that out, so `C`
    // starts at 23.
    void put('B', { error: LATE, answer: 15, work: 18 });
    void put('C');
    void put('D', {}, { subjects: ['other', 'more'] });
    void put('E', {}, { subjects: ['setting', 'more'] });
    await vi.advanceTimersByTimeAsync(100_000);
    expect(sent).toEqual(['A 0', 'D 0', 'B 3', 'C 23', 'E 23']);
    expect(held).toBe('E');
  });

  test('wait at most a minute; after that only a yes counts for the first one', async () => {
    // `B` goes out after 60 seconds and overwrites the value. A later "no" for `A` could be due to
    // `B`, so `A` ends without a report.
    isServiceThere = () => seconds() > 80;
    void put('A', { error: LOST });
    void put('B');
    await vi.advanceTimersByTimeAsync(200_000);
    expect([sent, held]).toEqual([['A 0', 'B 60'], 'B']);
    expect(told).toEqual(['A unknown 3', 'B done 60']);
  });

  test('don’t replace each other if they share only a part of their subjects', async () => {
    isServiceThere = () => seconds() > 80;
    // `A` has a subject that `B` lacks, so `B` waits for it but doesn't replace it, and its late
    // "no" is still reported.
    void put('A', { error: LOST }, { subjects: ['seats', 'first'] });
    void put('B', {}, { subjects: ['seats', 'second'] });
    await vi.advanceTimersByTimeAsync(200_000);
    expect(told).toEqual(['A unknown 3', 'B done 60', expect.stringMatching(/^A failed/)]);
  });

  test('start from what the one before has stored, without waiting for what it reads again', async () => {
    const steps: string[] = [];
    // Only the part before the first `await` holds up the next change. The report of `A` waits for
    // all of it.
    const whenDone = async () => {
      steps.push('stored');
      await new Promise((resolve) => setTimeout(resolve, 5000));
      steps.push('read');
    };
    void put('A', {}, { whenDone });
    const next = async () => {
      steps.push('next');
      return {};
    };
    void put('B', {}, { send: next });
    await vi.advanceTimersByTimeAsync(10_000);
    expect(steps).toEqual(['stored', 'next', 'read']);
    expect(told).toEqual(['B done 0', 'A done 5']);
  });
});

test('the reason for which the service says no counts, not the lost answer', async () => {
  const end = put('A', { error: LOST }, { holds: async () => ({ refusal: REFUSED }) });
  await vi.advanceTimersByTimeAsync(1000);
  expect(await end).toEqual({ kind: 'failed', error: REFUSED });
});

test('whenDone also runs if the success is known late', async () => {
  isServiceThere = () => seconds() >= 10;
  const whenDone = vi.fn();
  void put('A', { error: LOST, work: 0 }, { whenDone });
  await vi.advanceTimersByTimeAsync(5000);
  expect(whenDone).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(whenDone).toHaveBeenCalledOnce();
});

test('a change that can be sent after a switch of accounts is sent in its turn', async () => {
  // `A` still holds its turn until its answer at 2, although its account left at 1. `B` then goes
  // out through `sendAfterSwitch`, and neither is reported.
  const sendAfterSwitch = async () => void sent.push(`B ${seconds()}`);
  void put('A', { answer: 2 });
  void put('B', {}, { sendAfterSwitch });
  at(1, () => {
    account.isHere = false;
  });
  await vi.advanceTimersByTimeAsync(10_000);
  expect([sent, told]).toEqual([['A 0', 'B 2'], []]);
});

test('after a switch of accounts nothing is reported or sent, and the next account does not wait', async () => {
  void put('A', { error: LOST, answer: 2 });
  void put('B');
  at(1, () => {
    // Only the old object is marked as gone, so `A` and `B` end silently while `C` belongs to the
    // new account and is sent at 1.
    account.isHere = false;
    account = { isHere: true };
    void put('C');
  });
  await vi.advanceTimersByTimeAsync(100_000);
  expect([sent, told]).toEqual([['A 0', 'C 1'], ['C done 1']]);
});

test('an error thrown by a change is reported as a failure, and the next change begins', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  // In `send`, the thrown error leaves the result open, and the service's "no" turns it into a
  // failure. In `whenDone`, the change stays done, and the error is only logged.
  const fail = () => Promise.reject(new Error('no key'));
  void put('A', {}, { send: fail });
  void put('B', {}, { whenDone: fail });
  void put('C');
  await vi.advanceTimersByTimeAsync(1000);
  expect(told).toEqual(['A failed 0', 'C done 0', 'B done 0'].sort());
  expect(report).toHaveBeenCalledTimes(2);
});

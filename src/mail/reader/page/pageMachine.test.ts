/*
 * Drives the machine of a mail page with made-up events and a simulated clock, without a view or
 * real timers. `live` folds the events through `stepPage` and records the heights and commands
 * that come out, and most tests compare these or the final state. Only the pause for a belated
 * height runs by this clock; a silence ends when a test sends `silenceOver` itself. Tests that
 * need a single further step call `stepPage` on the state that `live` returns.
 */
import { describe, expect, test } from 'vitest';
import { beginPage, type PageCommand, type PageEvent, type PageState, stepPage } from './pageMachine';

/** Sends the events to a machine. The pause ends when it is due, as with a real timer. */
function live(
  events: (PageEvent | { at: number; height: number; ready?: boolean; painted?: boolean })[],
  minHeight = 300,
) {
  let state: PageState = beginPage(minHeight);
  let due = Number.POSITIVE_INFINITY;
  const heights: number[] = [];
  const commands: PageCommand[] = [];
  const send = (event: PageEvent) => {
    const [next, ...asked] = stepPage(state, event);
    // `applied` is a new object each time a height is taken over, so this also records a height
    // that the lower bound leaves unchanged: a report of 80 is recorded as 300.
    if (next.height !== state.height || next.applied !== state.applied) heights.push(next.height);
    state = next;
    commands.push(...asked);
    for (const command of asked) {
      // A later start overwrites `due`, just as starting a timer again replaces its last start.
      if (command.type === 'startPause' && 'now' in event) due = event.now + command.delayMs;
    }
  };
  const passTime = (until: number) => {
    while (due <= until) {
      const now = due;
      // Cleared before the event is sent, so that a pause started by that event would not be lost.
      due = Number.POSITIVE_INFINITY;
      send({ type: 'pauseOver', now });
    }
  };
  send({ type: 'loading' });
  heights.length = 0;
  for (const event of events) {
    if ('type' in event) send(event);
    else {
      // A pause that is due by the time of this report ends first, so the machine gets its events
      // in order of time.
      passTime(event.at);
      const { at: now, height, ready = false, painted = true } = event;
      send({ type: 'reported', height, ready, painted, now });
    }
  }
  const rest = () => {
    passTime(1e6);
    return heights.at(-1);
  };
  // `state` is the state at this moment and doesn't change when `rest` is called later. `heights`
  // and `commands` are the live arrays, which `rest` may still extend.
  return { state, heights, commands, rest };
}

const grow = (times: number, everyMs: number, from = 400) =>
  Array.from({ length: times }, (_, turn) => ({ at: turn * everyMs, height: from + 40 * turn }));

describe('the height of the view', () => {
  test('follows large changes at once and small ones after a pause', () => {
    const page = live([
      { at: 0, height: 500 },
      { at: 30, height: 505 },
      { at: 60, height: 505 },
    ]);
    // 505 waits 90 ms when it is reported at 30 and 60 ms at 60, so both times the pause ends at
    // 120.
    expect(page.heights).toEqual([500]);
    expect(page.rest()).toBe(505);
  });

  test('has a lower bound', () => {
    expect(live([{ at: 0, height: 80 }]).heights).toEqual([300]);
  });

  test('waits when the same growth repeats, and then follows it for a message whose pictures load one by one', () => {
    const page = live(grow(6, 100));
    // The step to 440 sets the pattern, and those to 480, 520 and 560 are repetitions one to
    // three. The step to 600 is the fourth and waits 700 ms.
    expect(page.heights).toEqual([400, 440, 480, 520, 560]);
    expect(page.rest()).toBe(600);
    // The view is still at 560 when 640 is reported. That step of 80 doesn't match 40, so the
    // count starts again and 640 is followed at once.
    expect(live(grow(7, 100)).heights.at(-1)).toBe(640);
    // At 900 ms apart the steps lie outside the growth window and never count as repeated.
    expect(live(grow(30, 900)).heights).toHaveLength(30);
  });

  test('does not grow for ever with a message that grows with its view', () => {
    let state = stepPage(beginPage(300), { type: 'loading' })[0];
    let now = 0;
    let changes = 0;
    let event: PageEvent | undefined = { type: 'reported', height: 340, ready: true, painted: true, now };
    // The limit of 50 ends the loop even if the machine were to follow the growth for ever.
    while (event && changes < 50) {
      const before: PageState = state;
      const [next, ...commands] = stepPage(state, event);
      state = next;
      const pause = commands.find((command) => command.type === 'startPause');
      if (next.height !== before.height) {
        changes++;
        now += 50;
        event = { type: 'reported', height: next.height + 40, ready: true, painted: true, now };
      } else if (pause) {
        now += pause.delayMs;
        event = { type: 'pauseOver', now };
      } else event = undefined;
    }
    // It comes to seven: five at once, up to 500, then 540 and 580 after a wait each. The report
    // of 620 is ignored, which leaves no event.
    expect(changes).toBeLessThan(10);
  });
});

test('a page is shown after its first report, and announced once when it is complete', () => {
  const page = live([
    { at: 0, height: 400 },
    { at: 200, height: 500, ready: true },
    { at: 400, height: 600, ready: true },
  ]);
  expect(page.state).toMatchObject({ isPainted: true, wasComplete: true });
  expect(page.commands.filter(({ type }) => type === 'announceReady')).toEqual([
    { type: 'announceReady', height: 500 },
  ]);
  const [changed] = stepPage(page.state, { type: 'loading' });
  expect(changed).toMatchObject({ isPainted: true, wasComplete: true, isReady: false, height: 600 });
});

test('a page that has no height yet is neither complete nor shown', () => {
  // A height of 1 means that the page has no layout yet, so its `ready` doesn't count. The report
  // of 368 is therefore the first complete one.
  const events = [{ at: 0, height: 1, ready: true }];
  expect(live(events).state).toMatchObject({ isPainted: false, wasComplete: false });
  const { commands } = live([...events, { at: 300, height: 368, ready: true }]);
  expect(commands.filter(({ type }) => type === 'announceReady')).toEqual([
    { type: 'announceReady', height: 368 },
  ]);
});

test('a page is announced again after pictures that load later', () => {
  const { commands } = live([
    { at: 0, height: 400, ready: true },
    { at: 500, height: 400 },
    { at: 600, height: 900, ready: true },
  ]);
  expect(commands.filter(({ type }) => type === 'announceReady')).toEqual([
    { type: 'announceReady', height: 400 },
    { type: 'announceReady', height: 900 },
  ]);
});

const silences = (count: number) => Array.from({ length: count }, () => ({ type: 'silenceOver' }) as const);
/**
 * The list begins with the 3000 ms of the `loading` event that `live` sends first.
 */
const getDelays = (events: Parameters<typeof live>[0]) =>
  live(events).commands.flatMap((command) => ('delayMs' in command ? [command.delayMs] : []));

test('a page that doesn’t answer is loaded twice more, each time with a longer wait, and then given up', () => {
  expect(live(silences(2)).state).toMatchObject({ mount: 2, isPainted: false, isGivenUp: false });
  expect(live(silences(3)).state).toMatchObject({ mount: 2, isPainted: false, isGivenUp: true });
  expect(live([{ at: 0, height: 400 }, ...silences(1)]).state).toMatchObject({ mount: 0 });
  const { state } = live(silences(1));
  expect(stepPage(state, { type: 'loading' })[1]).toEqual({ type: 'startSilence', delayMs: 6000 });
});

test('a page that has started is shown after a while, even without a report', () => {
  for (const event of [
    { type: 'started' } as const,
    { type: 'loaded' } as const,
    { at: 0, height: 400, painted: false },
  ]) {
    expect(live([event]).state).toMatchObject({ isPainted: false });
    expect(live([event, ...silences(1)]).state).toMatchObject({ mount: 0, isPainted: true });
  }
  // A page that has started gets more time, because its message may be long.
  const [first, second] = getDelays([{ type: 'started' }]);
  expect(second).toBeGreaterThan(3 * Number(first));
  expect(getDelays([{ type: 'started' }, { type: 'loaded' }]).at(-1)).toBeLessThan(2000);
});

test('a message can’t make its view higher than a phone can measure', () => {
  expect(live([{ at: 0, height: 33_000_000 }]).state.height).toBeLessThan(5_000_000);
});

test('a page whose process has ended three times is given up until the user tries again', () => {
  const died = { type: 'died' } as const;
  expect(live([{ at: 0, height: 700 }, died]).state).toMatchObject({
    mount: 1,
    isPainted: false,
    height: 700,
  });
  const { state } = live([died, died, died]);
  expect(state.isGivenUp).toBe(true);
  const [retried] = stepPage(state, { type: 'retried' });
  expect(retried).toMatchObject({ isGivenUp: false, mount: 3 });
  expect(stepPage(retried, died)[0].isGivenUp).toBe(false);
});

test('when the screen returns, a page without a report is loaded again, and one that isn’t drawn yet gets more time', () => {
  const returned = { type: 'returned' } as const;
  expect(live([returned]).state.mount).toBe(1);
  expect(live([{ at: 0, height: 400 }, returned]).state.mount).toBe(0);
  // The three are the wait for the first sign of the page, the wait for drawing after the
  // unpainted report, and the same wait started again by the return.
  expect(getDelays([{ at: 0, height: 400, painted: false }, returned])).toHaveLength(3);
});

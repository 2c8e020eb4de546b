/*
 * Checks the presenter, the held clock and the undo together, without rendering any component.
 * Time is faked, so a test moves it by hand and can look at the screen one millisecond before and
 * after a change. Most tests build their own screen with `createScreen`, act on it, and then
 * compare the text on screen and the diary of reported endings. The exact numbers follow from the
 * 3000 ms default of the presenter and the 50 ms that an undo waits before it shows.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { deviceClock } from '@/platform/clock';
import { createHeldClock } from './heldClock';
import { createToastPresenter } from './toastPresenter';
import { createUndo, type UndoToastOptions, type UndoToastProps } from './undo';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Stands for the screen: toasts are plain texts, and all reports are noted in `diary`. */
function createScreen() {
  const toasts = createToastPresenter(deviceClock);
  const diary: string[] = [];
  // Filled when an undo toast is shown, not when it is offered, so `lastUndo` has nothing to
  // return during the first 50 ms. The entries outlive their toasts, which lets a test press the
  // buttons of an undo that has ended.
  const undoToasts: UndoToastProps[] = [];
  const { offer, commitOpen } = createUndo(toasts, deviceClock, (props) => {
    undoToasts.push(props);
    return props.title;
  });
  return {
    toasts,
    diary,
    onScreen: () => toasts.shown.get()?.content ?? null,
    lastUndo: () => undoToasts.at(-1)!,
    showText: (text: string) =>
      toasts.show(() => text, {
        onAutoClose: () => diary.push(`${text} closed`),
        onDismiss: () => diary.push(`${text} swiped`),
      }),
    commitOpen,
    /** Offers an undo and notes its outcome. */
    offerUndo: (title: string, options?: Partial<UndoToastOptions>) =>
      offer({
        title,
        onUndo: () => diary.push(`${title} undone`),
        onView: () => diary.push(`${title} viewed`),
        // The options are spread after these defaults, so a test can replace a callback, or switch
        // it off with an explicit `undefined`.
        onClose: () => diary.push(`${title} committed`),
        ...options,
      }),
  };
}

describe('the presenter', () => {
  test('shows one toast at a time and reports each ending once', () => {
    const { toasts, diary, showText, onScreen } = createScreen();
    const first = showText('first');
    const second = showText('second');
    // Showing the second toast has already closed the first, so this id no longer matches the one
    // on screen and nothing is reported again.
    toasts.dismiss(first);
    expect(onScreen()).toBe('second');
    toasts.swipeAway(second);
    toasts.dismiss(second);
    showText('third');
    vi.advanceTimersByTime(3000);
    expect(onScreen()).toBeNull();
    expect(diary).toEqual(['first closed', 'second swiped', 'third closed']);
  });

  test('a toast that the callback of the removed one shows is removed, too', () => {
    const { toasts, diary, showText, onScreen } = createScreen();
    toasts.show(() => 'undo', { onAutoClose: () => showText('commit failed') });
    // `show` repeats its clearing: the first round removes "undo", whose callback shows "commit
    // failed", and the second round removes that one before "newest" appears.
    showText('newest');
    expect(onScreen()).toBe('newest');
    expect(diary).toEqual(['commit failed closed']);
  });

  test('a close button leaves the toast that the callback shows', () => {
    const { toasts, showText, onScreen } = createScreen();
    toasts.show(() => 'undo', { onAutoClose: () => showText('commit failed') });
    // Unlike `show`, `dismissAll` removes just the toast that it finds, so the news from the
    // callback stays readable.
    toasts.dismissAll();
    expect(onScreen()).toBe('commit failed');
  });

  test('a kept toast comes back after each other one, and ends none', () => {
    const { toasts, diary, showText, onScreen } = createScreen();
    showText('first');
    const kept = toasts.keep(() => 'working');
    expect(onScreen()).toBe('first');
    vi.advanceTimersByTime(3000);
    expect(onScreen()).toBe('working');
    // "working" is covered without being ended, because `show` clears only toasts that are not
    // kept. After "second" the latest kept toast appears, which is "working, too".
    showText('second');
    toasts.keep(() => 'working, too');
    toasts.dismissAll();
    expect(onScreen()).toBe('working, too');
    toasts.dismiss(kept);
    // Removing a kept toast changes the screen before `remove` compares ids, so it returns without
    // a report. Otherwise the callbacks of "second", whose options are still stored, would run
    // again.
    toasts.swipeAway(toasts.shown.get()!.id);
    expect(onScreen()).toBeNull();
    expect(diary).toEqual(['first closed', 'second closed']);
  });

  test('an unlimited toast stays', () => {
    const { toasts, onScreen } = createScreen();
    toasts.show(() => 'working', { duration: Number.POSITIVE_INFINITY });
    vi.advanceTimersByTime(24 * 3_600_000);
    expect(onScreen()).toBe('working');
  });
});

test('behind the splash a toast uses up none of its time', () => {
  const clock = createHeldClock(deviceClock);
  const toasts = createToastPresenter(clock);
  const show = (text: string) => toasts.show(() => text);
  const release = clock.hold();
  show('replaced');
  // Replacing the first toast also takes its waiting timer out of the held clock. On release only
  // the timer of "hidden" begins, and it runs for the full 3000 ms despite the 8000 ms before.
  show('hidden');
  vi.advanceTimersByTime(8000);
  release();
  vi.advanceTimersByTime(2999);
  expect(toasts.shown.get()?.content).toBe('hidden');
  vi.advanceTimersByTime(1);
  expect(toasts.shown.get()).toBeNull();
});

describe('an undo ends once', () => {
  test.each<[string, (screen: ReturnType<typeof createScreen>) => void, string]>([
    ['by Undo', ({ lastUndo }) => lastUndo().onUndo(), 'undone'],
    ['by View', ({ lastUndo }) => lastUndo().onView?.(), 'viewed'],
    ['by its close button', ({ lastUndo }) => lastUndo().onDismiss(), 'committed'],
    ['by a swipe', ({ toasts }) => toasts.swipeAway(toasts.shown.get()!.id), 'committed'],
    ['by its time', () => vi.advanceTimersByTime(10_000), 'committed'],
    ['by any other toast', ({ toasts }) => toasts.show(() => 'other'), 'committed'],
    ['by code that cannot wait for it', ({ commitOpen }) => commitOpen(), 'committed'],
    ['by the next undo', ({ offerUndo }) => offerUndo('next', { onClose: undefined }), 'committed'],
  ])('%s', async (_, end, outcome) => {
    const screen = createScreen();
    screen.offerUndo('move');
    vi.advanceTimersByTime(50);
    expect(screen.onScreen()).toBe('move');
    end(screen);
    // Even the next undo has not been shown yet at this point, so these are still the buttons of
    // `move`. Pressing them all must change nothing, since `finish` lets only the first ending
    // through.
    const props = screen.lastUndo();
    props.onUndo();
    props.onView?.();
    props.onDismiss();
    // The async variant lets promises settle between timers, which `commit` needs: it closes the
    // toast only after awaiting `onClose`.
    await vi.advanceTimersByTimeAsync(100_000);
    expect(screen.diary).toEqual([`move ${outcome}`]);
    expect(screen.onScreen()).not.toBe('move');
  });
});

describe('undo', () => {
  test('an undo that never appeared doesn’t remove the newer one', async () => {
    const { offerUndo, diary, onScreen } = createScreen();
    offerUndo('first', {
      onClose: () => new Promise((settle) => setTimeout(settle, 200)).then(() => diary.push('first sent')),
    });
    // Comes within the 50 ms, so the first undo is committed before it has a toast id. When its
    // `onClose` settles at 200 ms there is no toast for it to close, and the second stays.
    offerUndo('second');
    await vi.advanceTimersByTimeAsync(300);
    expect(onScreen()).toBe('second');
    expect(diary).toEqual(['first sent']);
  });

  test.each([10, 100])('one that is withdrawn after %i ms does nothing and is not seen again', async (ms) => {
    const { offerUndo, diary, onScreen } = createScreen();
    const { withdraw } = offerUndo('move');
    await vi.advanceTimersByTimeAsync(ms);
    // After 10 ms this cancels the pending display. After 100 ms it dismisses a visible toast, and
    // the presenter then calls `commit`, which returns at once because the undo is already
    // finished.
    withdraw();
    expect(onScreen()).toBeNull();
    await vi.advanceTimersByTimeAsync(20_000);
    expect([onScreen(), diary]).toEqual([null, []]);
  });

  test('the toast stays without working buttons until a slow commit has ended', async () => {
    const { offerUndo, diary, onScreen, lastUndo } = createScreen();
    offerUndo('delete', { onClose: () => new Promise((settle) => setTimeout(settle, 500)) });
    // The toast shows at 50 ms and the commit begins at 10,050 ms, so the slow `onClose` settles
    // at 10,550 ms. This stops one millisecond earlier, and well before the presenter's own limit
    // at 11,050 ms.
    await vi.advanceTimersByTimeAsync(50 + 10_000 + 499);
    lastUndo().onUndo();
    expect([onScreen(), diary]).toEqual(['delete', []]);
    await vi.advanceTimersByTimeAsync(1);
    expect(onScreen()).toBeNull();
  });

  test('a failing action is logged and the toast is gone', async () => {
    const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const { offerUndo, diary, onScreen, lastUndo } = createScreen();
    offerUndo('move', { onUndo: () => Promise.reject(new Error('offline')) });
    vi.advanceTimersByTime(50);
    lastUndo().onUndo();
    // Goes past the 10 seconds of the countdown, to show that a failed undo isn't followed by a
    // commit.
    await vi.advanceTimersByTimeAsync(20_000);
    expect([onScreen(), diary, log.mock.calls.length]).toEqual([null, [], 1]);
    log.mockRestore();
  });

  test.each([
    ['started late, it has its whole time from there', 5000, 5000 + 7000],
    ['started before it shows, it counts from showing', 10, 50 + 7000],
    ['never started, it waits its longest', undefined, 50 + 60_000],
  ])('a deferred countdown: %s', async (_, startAt, commitAt) => {
    const { offerUndo, diary } = createScreen();
    // After a late start the 7000 ms replace the pending wait: 5000 + 7000 = 12,000. After an
    // early start there is no toast yet, so `show` begins them at 50 ms.
    const { startCountdown } = offerUndo('send', { deferCountdown: true, autoCloseMs: 7000 });
    if (startAt !== undefined) {
      await vi.advanceTimersByTimeAsync(startAt);
      startCountdown();
      startCountdown();
    }
    await vi.advanceTimersByTimeAsync(commitAt - (startAt ?? 0) - 1);
    expect(diary).toEqual([]);
    await vi.advanceTimersByTimeAsync(1);
    expect(diary).toEqual(['send committed']);
  });
});

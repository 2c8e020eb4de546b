/**
 * The view of a mail page is as high as the page's content, so that only the thread around it scrolls. The page reports
 * each change of its height. This machine decides which reports change the view, when the page is shown, and what
 * happens if it doesn't answer or its process ends.
 */

/**
 * The view follows a change of this size at once. It follows a smaller one only after a pause, so that the message
 * doesn't tremble.
 */
const LARGE_CHANGE = 12;
const SMALL_CHANGE = 1;
const SMALL_CHANGE_PAUSE_MS = 120;

/**
 * Some messages are always a little higher than their view, and would make it grow for ever. They are recognised by
 * steps of equal size, each right after the view has grown. From the fourth repetition on, such a step waits until the
 * page is quiet: it may come from a row of equal pictures that load one after another. After a few waits the view stays
 * as it is.
 */
const GROWTH_WINDOW_MS = 700;
const SAME_STEP = 2;
const REPEATED_GROWTH = 4;
const MOST_BELATED_GROWTHS = 2;

/**
 * If a page reports nothing for this time, it has failed to start. Each new attempt gets twice the time, because the
 * phone may only be busy.
 */
const SILENCE_MS = 3000;
const MOST_RESTARTS = 2;
/** A started page gets more time: it may have a megabyte to lay out, and a new attempt would begin that again. */
const LAYOUT_MS = 20_000;
/** A page is drawn soon after its layout, except below the screen. There it is drawn only when it comes into view. */
const DRAWING_MS = 1000;

/** The height that a page reports before its layout. */
const NO_HEIGHT = 1;
/** Phones can't measure more, and no message needs it. */
const MOST_HEIGHT = 4_000_000;

/** The part of the state that the view depends on. */
interface PageLook {
  /** The height of the view. */
  height: number;
  /** The page shows something, so the placeholder above it can go. */
  isPainted: boolean;
  /** This view has shown a page with all its pictures. */
  wasComplete: boolean;
  /** The page has failed too often. The user may try again. */
  isGivenUp: boolean;
  /** Part of the view's key. A new number creates a new view. */
  mount: number;
}

export interface PageState extends PageLook {
  /** The current page and its pictures are complete. */
  isReady: boolean;
  minHeight: number;
  /** The page has begun to load the message. */
  hasStarted: boolean;
  /** The page has reported its height. */
  hasReported: boolean;
  /** The page shows something. */
  hasPainted: boolean;
  applied: { height: number; at: number } | undefined;
  /** A reported height that the view doesn't follow yet. */
  waiting: { height: number; isGrowth: boolean } | undefined;
  growth: { step: number; repetitions: number; belated: number };
  silences: number;
  deaths: number;
}

export type PageEvent =
  /** A page begins to load, the first one or another one for the same message. */
  | { type: 'loading' }
  | { type: 'started' }
  /** The whole document is there. */
  | { type: 'loaded' }
  | { type: 'reported'; height: number; ready: boolean; painted: boolean; now: number }
  | { type: 'pauseOver'; now: number }
  | { type: 'silenceOver' }
  /** The page's process has ended, or the page couldn't be loaded. */
  | { type: 'died' }
  | { type: 'retried' }
  /** The screen is in front again. The system may have stopped the view before it was drawn. */
  | { type: 'returned' };

/** What `useMailPage` has to do. Starting a timer again replaces its last start. */
export type PageCommand =
  | { type: 'startPause'; delayMs: number }
  | { type: 'startSilence'; delayMs: number }
  | { type: 'cancelSilence' }
  /** The page has loaded and can receive its pictures. */
  | { type: 'sendPictures' }
  /** The new page replaces the one before. */
  | { type: 'show' }
  /** The page is complete. Repeated after pictures that load later. */
  | { type: 'announceReady'; height: number };

const NO_GROWTH = { step: 0, repetitions: 0, belated: 0 };

export const beginPage = (minHeight: number, knownHeight?: number | null): PageState => ({
  height: Math.max(knownHeight ?? 0, minHeight),
  isPainted: false,
  wasComplete: false,
  isReady: false,
  isGivenUp: false,
  mount: 0,
  minHeight,
  hasStarted: false,
  hasReported: false,
  hasPainted: false,
  applied: undefined,
  waiting: undefined,
  growth: NO_GROWTH,
  silences: 0,
  deaths: 0,
});

export const looksSame = (one: PageLook, other: PageLook): boolean =>
  one.height === other.height &&
  one.isPainted === other.isPainted &&
  one.wasComplete === other.wasComplete &&
  one.isGivenUp === other.isGivenUp &&
  one.mount === other.mount;

type Step = [PageState, ...PageCommand[]];

/** The state after an event, and the commands in their order. */
export function stepPage(state: PageState, event: PageEvent): Step {
  switch (event.type) {
    case 'loading':
      return [
        { ...state, ...NOTHING_REPORTED, isReady: false },
        { type: 'startSilence', delayMs: SILENCE_MS * 2 ** state.silences },
      ];

    case 'started':
      if (state.hasReported) return [state];
      return [
        { ...state, hasStarted: true },
        { type: 'startSilence', delayMs: LAYOUT_MS },
      ];

    case 'loaded':
      if (state.hasPainted) return [state];
      return [
        { ...state, hasStarted: true },
        { type: 'startSilence', delayMs: DRAWING_MS },
      ];

    case 'reported':
      return hear(state, event);

    case 'pauseOver': {
      if (!state.waiting) return [state];
      const { height, isGrowth } = state.waiting;
      const growth = isGrowth ? { ...state.growth, belated: state.growth.belated + 1 } : state.growth;
      return [apply({ ...state, growth }, height, event.now)];
    }

    case 'silenceOver': {
      // The page has started but doesn't report. What it shows is better than a placeholder.
      if (state.hasStarted) return [{ ...state, hasPainted: true, isPainted: true }, { type: 'show' }];
      if (state.silences >= MOST_RESTARTS) return [{ ...state, isGivenUp: true }];
      return [restart({ ...state, silences: state.silences + 1 })];
    }

    case 'died': {
      const deaths = state.deaths + 1;
      if (deaths > MOST_RESTARTS) return [{ ...state, deaths, isGivenUp: true }, { type: 'cancelSilence' }];
      return [restart({ ...state, deaths })];
    }

    case 'retried':
      return [restart({ ...state, deaths: 0, silences: 0, isGivenUp: false })];

    case 'returned':
      if (state.hasPainted || state.isGivenUp) return [state];
      if (!state.hasReported) return [restart(state)];
      return [state, { type: 'startSilence', delayMs: DRAWING_MS }];
  }
}

const NOTHING_REPORTED = {
  hasStarted: false,
  hasReported: false,
  hasPainted: false,
  applied: undefined,
  waiting: undefined,
  growth: NO_GROWTH,
} as const;

/** Creates a new view. It keeps the height, so that nothing below it moves. */
const restart = (state: PageState): PageState => ({
  ...state,
  ...NOTHING_REPORTED,
  isPainted: false,
  wasComplete: false,
  isReady: false,
  mount: state.mount + 1,
});

const apply = (state: PageState, height: number, at: number): PageState => ({
  ...state,
  height: Math.max(height, state.minHeight),
  applied: { height, at },
  waiting: undefined,
});

function hear(before: PageState, event: Extract<PageEvent, { type: 'reported' }>): Step {
  const { now } = event;
  const height = Math.min(event.height, MOST_HEIGHT);
  const isLaidOut = height > NO_HEIGHT;
  const ready = event.ready && isLaidOut;
  const painted = event.painted && isLaidOut;
  const heard = {
    ...before,
    hasStarted: true,
    hasReported: true,
    hasPainted: before.hasPainted || painted,
    isPainted: before.isPainted || painted,
    isReady: ready,
    wasComplete: before.wasComplete || ready,
  };
  const [state, ...commands] = follow(heard, height, now);
  if (!before.hasReported) commands.push({ type: 'sendPictures' });
  if (painted && !before.hasPainted) commands.push({ type: 'cancelSilence' }, { type: 'show' });
  else if (!painted && !before.hasReported) commands.push({ type: 'startSilence', delayMs: DRAWING_MS });
  if (ready && !before.isReady) {
    commands.push({ type: 'announceReady', height: Math.max(height, state.minHeight) });
  }
  return [state, ...commands];
}

function follow(state: PageState, height: number, now: number): Step {
  const { applied } = state;
  if (!applied) return [apply(state, height, now)];

  const step = height - applied.height;
  const pausedMs = now - applied.at;
  const isQuickGrowth = step > 0 && pausedMs < GROWTH_WINDOW_MS;
  const isRepeated = isQuickGrowth && Math.abs(step - state.growth.step) <= SAME_STEP;
  const growth = {
    ...state.growth,
    step: isQuickGrowth ? step : state.growth.step,
    repetitions: isRepeated ? state.growth.repetitions + 1 : 0,
  };
  const next = { ...state, growth };

  if (growth.repetitions >= REPEATED_GROWTH) {
    if (growth.belated >= MOST_BELATED_GROWTHS) return [{ ...next, waiting: undefined }];
    return wait(next, { height, isGrowth: true }, GROWTH_WINDOW_MS);
  }
  if (Math.abs(step) >= LARGE_CHANGE) return [apply(next, height, now)];
  if (Math.abs(step) < SMALL_CHANGE) return [{ ...next, waiting: undefined }];
  if (pausedMs >= SMALL_CHANGE_PAUSE_MS) return [apply(next, height, now)];
  return wait(next, { height, isGrowth: false }, SMALL_CHANGE_PAUSE_MS - pausedMs);
}

const wait = (state: PageState, waiting: NonNullable<PageState['waiting']>, delayMs: number): Step => [
  { ...state, waiting },
  { type: 'startPause', delayMs },
];

/**
 * A mail page is as high as its content, of which it reports every change. This machine decides which reports move the
 * letter below the reader's eyes, when the page is shown, and what happens to one that stays silent or dies.
 */

/** A change this large is followed at once, a smaller one only after a pause, so that the letter does not tremble. */
const LARGE_CHANGE = 12;
const SMALL_CHANGE = 1;
const SMALL_CHANGE_PAUSE_MS = 120;

/**
 * Some letters grow with their view, and so for ever: always by the same step, right after the view was made higher. From
 * the fourth repetition on such a step waits. Pictures of equal height that come one after another look the same, so
 * it is followed after all once the page is quiet, but only a few times: a letter that grows again then is left alone.
 */
const GROWTH_WINDOW_MS = 700;
const SAME_STEP = 2;
const REPEATED_GROWTH = 4;
const MOST_BELATED_GROWTHS = 2;

/** Without a word for so long, a page has failed to start. A busy phone may only be slow: each start gets twice the time. */
const SILENCE_MS = 3000;
const MOST_RESTARTS = 2;
/** One that has started may have a megabyte to lay out, and a new start would not make that shorter. */
const LAYOUT_MS = 20_000;
/** What is laid out is drawn soon. A page below the screen is drawn only when it comes into view. */
const DRAWING_MS = 1000;

/** What a page says that has none. On a busy device it is complete before it is laid out. */
const NO_HEIGHT = 1;
/** No letter needs more, and phones can't measure more. */
const MOST_HEIGHT = 4_000_000;

/** What is drawn of the page's state. */
export interface PageLook {
  /** Of the view. */
  height: number;
  /** Until there is something to see of the page, a placeholder stands over it. */
  isPainted: boolean;
  /** This view has once shown a page with all its pictures. */
  wasComplete: boolean;
  /** It died too often, or never came; the reader may ask for it once more. */
  isGivenUp: boolean;
  /** Part of the view's key: another number makes a new view. */
  mount: number;
}

export interface PageState extends PageLook {
  /** The page that is loaded now is complete. */
  isReady: boolean;
  minHeight: number;
  /** It has begun to read the letter. */
  hasStarted: boolean;
  /** It has told its height. */
  hasReported: boolean;
  /** It shows something. */
  hasPainted: boolean;
  applied: { height: number; at: number } | undefined;
  /** Came too soon to be followed. */
  waiting: { height: number; isGrowth: boolean } | undefined;
  growth: { step: number; repetitions: number; belated: number };
  silences: number;
  deaths: number;
}

export type PageEvent =
  /** A page begins to load: the first of this letter, or another one in its place. */
  | { type: 'loading' }
  | { type: 'started' }
  /** The whole document is there. */
  | { type: 'loaded' }
  | { type: 'reported'; height: number; ready: boolean; painted: boolean; now: number }
  | { type: 'pauseOver'; now: number }
  | { type: 'silenceOver' }
  /** The process of the page ended, or the page could not be loaded. */
  | { type: 'died' }
  | { type: 'retried' }
  /** The screen is in front again. A view that never painted may have been put to sleep too early. */
  | { type: 'returned' };

/** What the machine wants done. Each timer has at most one pending run: a new one replaces it. */
export type PageCommand =
  | { type: 'startPause'; delayMs: number }
  | { type: 'startSilence'; delayMs: number }
  | { type: 'cancelSilence' }
  /** The loaded page listens now: it can be given its pictures. */
  | { type: 'sendPictures' }
  /** The loaded page takes the place of the one before. */
  | { type: 'show' }
  /** The loaded page is complete; once more when pictures have come to it later. */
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

/** The state after an event, and what is to be done, in this order. */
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
      // Whatever such a page shows is better than nothing.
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

/** The letter keeps its place on the screen while it is drawn anew. */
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

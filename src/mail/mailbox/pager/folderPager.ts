/**
 * While pages move, several folders are meant by "this folder": the one whose list the store holds (committed), the
 * one the pager was last told to rest at, the one in view, and the one whose tab was pressed. This machine keeps them
 * apart and decides when a folder that was paged to is committed. Folders are known by id: places in the list may
 * change while pages move.
 */

const PAGER_COMMIT_DELAY_MS = 200;
/** A commit that comes due while the pages move again waits for them. */
const PAGER_COMMIT_RECHECK_MS = 80;
/** The end of an animation is not always reported. */
const TAB_PRESS_COMMIT_FALLBACK_MS = 520;

export interface PagerState {
  /** Where the pager rests or will come to rest. Its page is active and takes touches. */
  shownId: string | undefined;
  /** The page in view while pages move. */
  visibleId: string | undefined;
  /** Chosen by tab or swipe, until it is committed. */
  targetId: string | undefined;
  awaitingRest: { id: string; isFromTab: boolean } | undefined;
  isMoving: boolean;
}

export type PagerScrollState = 'idle' | 'dragging' | 'settling';

export type PagerEvent =
  | { type: 'tabPressed'; id: string }
  | { type: 'tabFallbackDue' }
  | { type: 'pageSelected'; id: string }
  | { type: 'visiblePageChanged'; id: string }
  | { type: 'scrollStateChanged'; scrollState: PagerScrollState }
  | { type: 'commitDue'; id: string }
  | { type: 'committed'; id: string | undefined };

/** What the machine wants done. Each timer has at most one pending run: a new one replaces it. */
export type PagerCommand =
  | { type: 'moveTo'; id: string; isAnimated: boolean }
  | { type: 'startTabFallback'; delayMs: number }
  | { type: 'cancelTabFallback' }
  | { type: 'startCommit'; id: string; delayMs: number }
  | { type: 'cancelCommit' }
  | { type: 'commit'; id: string };

export const restAt = (id: string | undefined): PagerState => ({
  shownId: id,
  visibleId: id,
  targetId: undefined,
  awaitingRest: undefined,
  isMoving: false,
});

type Step = [PagerState, ...PagerCommand[]];

/** The state after an event, and what is to be done, in this order. */
export function stepPager(state: PagerState, event: PagerEvent): Step {
  switch (event.type) {
    case 'tabPressed': {
      const { id } = event;
      if (id === state.shownId) return [state];
      const awaitingRest = { id, isFromTab: true };
      return [
        { ...state, awaitingRest, isMoving: true, targetId: id, visibleId: id },
        { type: 'moveTo', id, isAnimated: true },
        { type: 'startTabFallback', delayMs: TAB_PRESS_COMMIT_FALLBACK_MS },
      ];
    }

    case 'tabFallbackDue': {
      if (!state.awaitingRest?.isFromTab) return [state];
      return comeToRest(state, 0);
    }

    case 'pageSelected': {
      const { id } = event;
      const moved = { ...state, shownId: id, visibleId: id, targetId: id };
      if (!state.isMoving) return [moved, { type: 'startCommit', id, delayMs: 0 }];
      return [{ ...moved, awaitingRest: { id, isFromTab: state.awaitingRest?.isFromTab ?? false } }];
    }

    case 'visiblePageChanged':
      return [state.visibleId === event.id ? state : { ...state, visibleId: event.id }];

    case 'scrollStateChanged': {
      if (event.scrollState === 'idle') {
        const [rested, ...commands] = comeToRest(
          state,
          state.awaitingRest?.isFromTab ? 0 : PAGER_COMMIT_DELAY_MS,
        );
        return [rested, { type: 'cancelTabFallback' }, ...commands];
      }
      // A finger that takes over from a pressed tab may go on to other pages: its commit waits like any swipe's.
      const awaitingRest =
        event.scrollState === 'dragging' && state.awaitingRest
          ? { ...state.awaitingRest, isFromTab: false }
          : state.awaitingRest;
      return [{ ...state, isMoving: true, awaitingRest }];
    }

    case 'commitDue':
      return state.isMoving
        ? [state, { type: 'startCommit', id: event.id, delayMs: PAGER_COMMIT_RECHECK_MS }]
        : [state, { type: 'commit', id: event.id }];

    case 'committed': {
      const { id } = event;
      if (id === state.shownId) return [{ ...state, targetId: undefined }];
      // Somebody else chose the folder; an older choice made here must not come after it.
      const commands: PagerCommand[] = [{ type: 'cancelTabFallback' }, { type: 'cancelCommit' }];
      if (id !== undefined) commands.push({ type: 'moveTo', id, isAnimated: false });
      return [restAt(id), ...commands];
    }
  }
}

function comeToRest(state: PagerState, delayMs: number): Step {
  const { awaitingRest } = state;
  const rested = { ...state, isMoving: false, awaitingRest: undefined };
  return awaitingRest ? [rested, { type: 'startCommit', id: awaitingRest.id, delayMs }] : [rested];
}

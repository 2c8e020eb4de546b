/**
 * Decides when a folder that the user pages to becomes the committed one. While pages move, "this folder" can mean four
 * things: the folder whose list the store holds (committed), the one at which the pager will rest (shown), the one in
 * view (visible), and the one chosen by tab or swipe (target). Folders are identified by id, because their order may
 * change meanwhile.
 */

const PAGER_COMMIT_DELAY_MS = 200;
/** When a commit is due while the pages move again, it is tried again after this time. */
const PAGER_COMMIT_RECHECK_MS = 80;
/** Commits a pressed tab after this time, because the end of an animation isn't always reported. */
const TAB_PRESS_COMMIT_FALLBACK_MS = 520;

export interface PagerState {
  /** The folder at which the pager rests or will rest. Only its page takes touches. */
  shownId: string | undefined;
  /** The folder in view while pages move. */
  visibleId: string | undefined;
  /** The folder that the user has chosen by tab or swipe, until it is committed. */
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

/** What the pager has to do. Each timer runs at most once: a new one replaces the old. */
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

/** Returns the state after an event and the commands to run, in this order. */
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
      // The user may stop the animation of a pressed tab and swipe to other pages. The commit then waits like that of
      // any swipe.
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
      // The folder was selected elsewhere in the application. An older choice made in the pager must not replace it.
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

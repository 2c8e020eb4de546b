import type { Middleware, ThunkAction, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';

interface RunningChange {
  arg: { endpointName: string };
  abort: () => void;
}

/** Declared as changes, so that every call asks the service. Whoever comes back to the account must not get their old answers. */
const READINGS: ReadonlySet<string> = new Set(['refreshMessages', 'refreshMailboxes', 'searchMessages']);

interface RequestLayer {
  util: {
    resetApiState: { match: (action: unknown) => boolean };
    // biome-ignore lint/suspicious/noExplicitAny: the layers' own type says no more
    getRunningMutationsThunk: () => ThunkAction<RunningChange[], any, any, UnknownAction>;
  };
}

/**
 * A reset of a layer breaks off whatever it has under way. A change must reach the service all the same: mail that
 * is being sent while the user switches accounts would be lost. Stands before the layers' own middleware.
 */
export const keepChangesRunning =
  (
    layers: readonly RequestLayer[],
  ): Middleware<unknown, unknown, ThunkDispatch<unknown, unknown, UnknownAction>> =>
  ({ dispatch }) =>
  (next) =>
  (action) => {
    const layer = layers.find(({ util }) => util.resetApiState.match(action));
    if (!layer) return next(action);

    const changes = dispatch(layer.util.getRunningMutationsThunk()).filter(
      ({ arg }) => !READINGS.has(arg.endpointName),
    );
    const aborts = changes.map((change) => change.abort);
    for (const change of changes) change.abort = () => {};
    try {
      return next(action);
    } finally {
      changes.forEach((change, index) => {
        change.abort = aborts[index] ?? change.abort;
      });
    }
  };

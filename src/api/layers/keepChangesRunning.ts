import type { Middleware, ThunkAction, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';

interface RunningChange {
  arg: { endpointName: string };
  abort: () => void;
}

/**
 * These only read, but are declared as mutations so that each call asks the service. They may be aborted: a user who
 * returns to the account must not get their old answers.
 */
const READINGS: ReadonlySet<string> = new Set(['refreshMessages', 'refreshMailboxes', 'searchMessages']);

interface RequestLayer {
  util: {
    resetApiState: { match: (action: unknown) => boolean };
    // biome-ignore lint/suspicious/noExplicitAny: the layers' own type says no more
    getRunningMutationsThunk: () => ThunkAction<RunningChange[], any, any, UnknownAction>;
  };
}

/**
 * Resetting a request layer aborts its running requests. Changes must still reach the service: otherwise mail that is
 * being sent would be lost when the user switches accounts. This middleware stands before those of the layers.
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

import { deviceClock, waitAtMost } from './clock';

const PATIENCE_MS = 3000;

/** Undefined when the work takes too long, as on a dead network. The work goes on. */
export const withTimeLimit = <Result>(
  work: PromiseLike<Result>,
  patienceMs = PATIENCE_MS,
): Promise<Result | undefined> =>
  waitAtMost<Result | undefined>(deviceClock, patienceMs, Promise.resolve(work), undefined);

import { deviceClock, waitAtMost } from './clock';

const PATIENCE_MS = 3000;

/** Undefined when the work takes longer: nobody is kept waiting over a dead network. It goes on by itself. */
export const waitPatiently = <Result>(
  work: PromiseLike<Result>,
  patienceMs = PATIENCE_MS,
): Promise<Result | undefined> =>
  waitAtMost<Result | undefined>(deviceClock, patienceMs, Promise.resolve(work), undefined);

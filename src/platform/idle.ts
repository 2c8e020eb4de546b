/** The longest time that a task waits, for example when an animation never ends or an answer never comes. */
const LONGEST_WAIT_MS = 3000;

const waits = new Set<object>();
const heldTasks = new Set<() => void>();

/** Holds back the tasks of `runWhenIdle` while the user waits for something to appear. Returns the end of the wait. */
export function holdIdleTasks(): () => void {
  const wait = {};
  const end = () => {
    clearTimeout(timer);
    waits.delete(wait);
    if (waits.size > 0) return;
    const tasks = [...heldTasks];
    heldTasks.clear();
    for (const ask of tasks) ask();
  };
  const timer = setTimeout(end, LONGEST_WAIT_MS);
  waits.add(wait);
  return end;
}

/**
 * Runs the task once gestures and animations leave the application time for it. Returns its cancellation, which
 * does nothing once the task has run.
 */
export function runWhenIdle(task: () => void): () => void {
  let cancel = () => {};
  const ask = () => {
    cancel = askForTime(() => {
      if (waits.size === 0) return task();
      heldTasks.add(ask);
      cancel = () => heldTasks.delete(ask);
    });
  };
  ask();
  return () => cancel();
}

function askForTime(use: () => void): () => void {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(use, 0);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(use, { timeout: LONGEST_WAIT_MS });
  return () => cancelIdleCallback(handle);
}

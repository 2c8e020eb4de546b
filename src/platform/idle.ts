/** An endless animation must not keep the task waiting for good. */
const LONGEST_WAIT_MS = 3000;

/**
 * Runs the task once gestures and animations leave the application time for it. Returns its cancellation, which
 * does nothing once the task has run.
 */
export function runWhenIdle(task: () => void): () => void {
  if (typeof requestIdleCallback !== 'function') {
    const timer = setTimeout(task, 0);
    return () => clearTimeout(timer);
  }
  const handle = requestIdleCallback(task, { timeout: LONGEST_WAIT_MS });
  return () => cancelIdleCallback(handle);
}

/** Whether a new screen slides into its place. */
export const SCREENS_SLIDE_IN: boolean = false;

/**
 * Runs the task once a new screen stands in its place and has been seen. Phones slide it in and say when they are done:
 * `listenToEnd` adds a listener for that. Returns the cancellation.
 */
export function runWhenScreenStands(
  _listenToEnd: (listener: () => void) => () => void,
  task: () => void,
): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(task, 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

/** Whether a new screen slides into its place. */
export const SCREENS_SLIDE_IN: boolean = false;

/**
 * Runs the task after a new screen has appeared. On a phone that is the end of its transition, to which `listenToEnd`
 * adds a listener. Returns the cancellation.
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

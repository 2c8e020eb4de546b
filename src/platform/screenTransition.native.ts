export const SCREENS_SLIDE_IN = true;

/** A screen without a transition never reports the end of one. */
const LONGEST_TRANSITION_MS = 600;

export function runWhenScreenStands(
  listenToEnd: (listener: () => void) => () => void,
  task: () => void,
): () => void {
  const cancel = () => {
    stopListening();
    clearTimeout(timer);
  };
  const run = () => {
    cancel();
    task();
  };
  const stopListening = listenToEnd(run);
  const timer = setTimeout(run, LONGEST_TRANSITION_MS);
  return cancel;
}

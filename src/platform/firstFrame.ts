import { createSignal } from './signal';

/** A window that nobody looks at draws no frames. */
const LONGEST_WAIT_MS = 1000;

const isOut = createSignal(true);

/** False while the application starts and shows nothing: whatever is only needed later leaves that time to the screen. */
export const firstFrame = { isOut: isOut.get, listen: isOut.listen };

/** For the start, before anything is drawn. */
export const holdUntilFirstFrame = (): void => isOut.set(false);

/** For the root, once it is mounted. Returns the end of it. */
export function awaitFirstFrame(): () => void {
  const release = () => isOut.set(true);
  let timer = setTimeout(release, LONGEST_WAIT_MS);
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    // The callback comes before the frame is painted.
    timer = setTimeout(release, 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

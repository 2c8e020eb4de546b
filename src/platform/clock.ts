/** Handed to whatever waits, so that tests need not. */
export interface Clock {
  /** Returns the cancellation. */
  after: (milliseconds: number, action: () => void) => () => void;
}

export const deviceClock: Clock = {
  after(milliseconds, action) {
    const timer = setTimeout(action, milliseconds);
    return () => clearTimeout(timer);
  },
};

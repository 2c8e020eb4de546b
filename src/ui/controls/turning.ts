/** Turns a picture round and round. */
export const turning = (turnMs: number) =>
  ({
    animationName: { from: { transform: [{ rotate: '0deg' }] }, to: { transform: [{ rotate: '360deg' }] } },
    animationDuration: turnMs,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  }) as const;

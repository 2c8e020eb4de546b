import { css } from 'react-native-reanimated';

/** One rule for all: a page looks through its styles anew whenever one comes or goes. */
const ROUND = css.keyframes({
  from: { transform: [{ rotate: '0deg' }] },
  to: { transform: [{ rotate: '360deg' }] },
});

/** Turns a picture round and round. */
export const turning = (turnMs: number) =>
  ({
    animationName: ROUND,
    animationDuration: turnMs,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  }) as const;

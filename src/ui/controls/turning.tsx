import { css } from 'react-native-reanimated';

/** One animation rule for all spinners: a browser recalculates all styles whenever a rule is added or removed. */
const ROUND = css.keyframes({
  from: { transform: [{ rotate: '0deg' }] },
  to: { transform: [{ rotate: '360deg' }] },
});

/** The style of a picture that turns endlessly. */
export const turning = (turnMs: number) =>
  ({
    animationName: ROUND,
    animationDuration: turnMs,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  }) as const;

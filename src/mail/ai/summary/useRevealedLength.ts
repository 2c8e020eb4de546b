import { useEffect, useRef, useState } from 'react';
import { useReducedMotion } from 'react-native-reanimated';
import { REVEAL_MIN_STEP, REVEAL_TICK_MS, revealFurther } from './summaryItems';

/**
 * How many of the text's `total` characters are shown. A text that is being received appears step by step, also what is
 * left of it when the stream has ended. A text that was complete from the beginning is shown whole.
 */
export function useRevealedLength(total: number, isStreaming: boolean): number {
  const isStill = useReducedMotion();
  const [isWriting, setWriting] = useState(isStreaming);
  const [revealed, setRevealed] = useState(REVEAL_MIN_STEP);
  if (isStreaming && !isWriting) {
    setWriting(true);
    setRevealed(total);
  }
  const target = useRef(total);
  target.current = total;
  const isAnimated = isWriting && !isStill;
  const isBehind = isAnimated && revealed < total;

  useEffect(() => {
    if (!isBehind) return;
    const advance = () => setRevealed((now) => revealFurther(now, target.current));
    advance();
    const timer = setInterval(advance, REVEAL_TICK_MS);
    return () => clearInterval(timer);
  }, [isBehind]);

  return isAnimated ? Math.min(revealed, total) : total;
}

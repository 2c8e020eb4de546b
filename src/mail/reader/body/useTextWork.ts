import { useEffect, useMemo, useState } from 'react';

/** In characters. A phone needs more than a second for a million, so work on longer texts would be felt. */
const LONG_TEXT = 200_000;

/**
 * Returns the result of `work(text)`. For a long text the work is done after the next frame, so that the application
 * can answer a tap before; until then the last result is returned, or null. `work` must stay the same function.
 */
export function useTextWork<Result>(text: string | null, work: (text: string) => Result): Result | null {
  const isLong = text !== null && text.length > LONG_TEXT;
  const immediate = useMemo(() => (text !== null && !isLong ? work(text) : null), [text, isLong, work]);
  const [late, setLate] = useState<{ result: Result } | null>(null);
  useEffect(() => {
    if (!isLong) return;
    const timer = setTimeout(() => setLate({ result: work(text) }), 0);
    return () => clearTimeout(timer);
  }, [text, isLong, work]);
  return isLong ? (late?.result ?? null) : immediate;
}

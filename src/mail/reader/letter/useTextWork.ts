import { useEffect, useMemo, useState } from 'react';

/** Of a letter. Work on more of it would be felt: a phone needs a good second for a megabyte. */
const LONG_TEXT = 200_000;

/**
 * What `work` makes of a text, at once. Of a long text only between two moments in which the application can answer a tap:
 * until then the last result stands, or null. `work` should stay the same function.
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

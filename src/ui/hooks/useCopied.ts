import { useEffect, useRef, useState } from 'react';

/** The first value is true for `durationMs` after each call of the second. */
export function useCopied(durationMs: number): [boolean, () => void] {
  const [isCopied, setCopied] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const markCopied = () => {
    clearTimeout(timer.current);
    setCopied(true);
    timer.current = setTimeout(() => setCopied(false), durationMs);
  };
  return [isCopied, markCopied];
}

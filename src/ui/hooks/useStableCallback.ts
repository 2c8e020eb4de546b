import { useCallback, useInsertionEffect, useRef } from 'react';

/** One function for the component's whole life that calls the newest `callback`: for handlers of memoised children. */
export function useStableCallback<Args extends unknown[], Result>(
  callback: (...args: Args) => Result,
): (...args: Args) => Result {
  const newest = useRef(callback);
  // Before any layout effect, so that children which call it there already reach the new one.
  useInsertionEffect(() => {
    newest.current = callback;
  });
  return useCallback((...args: Args) => newest.current(...args), []);
}

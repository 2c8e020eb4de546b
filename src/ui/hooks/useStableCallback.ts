import { useCallback, useInsertionEffect, useRef } from 'react';

/**
 * Returns a function that stays the same for the component's life and calls the latest `callback`. For handlers of
 * memoized children.
 */
export function useStableCallback<Args extends unknown[], Result>(
  callback: (...args: Args) => Result,
): (...args: Args) => Result {
  const newest = useRef(callback);
  // Runs before all layout effects: children that call the function there already reach the latest callback.
  useInsertionEffect(() => {
    newest.current = callback;
  });
  return useCallback((...args: Args) => newest.current(...args), []);
}

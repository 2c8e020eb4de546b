import { useCallback, useEffect, useRef } from 'react';

/** Returns a function that tells whether the view is still there. Ask it after a wait, in place of a state update. */
export function useIsOpen(): () => boolean {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  return useCallback(() => isOpen.current, []);
}

import { useCallback, useRef } from 'react';

/**
 * Runs the task, unless one of the same name is still running: then it returns null. This ignores a second tap that
 * comes before the screen shows the first.
 */
export function useOneAtATime() {
  const underWay = useRef(new Set<string>());
  return useCallback(
    async <Answer>(name: string, task: () => PromiseLike<Answer>): Promise<Answer | null> => {
      if (underWay.current.has(name)) return null;
      underWay.current.add(name);
      try {
        return await task();
      } finally {
        underWay.current.delete(name);
      }
    },
    [],
  );
}

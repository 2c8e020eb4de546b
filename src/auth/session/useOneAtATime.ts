import { useCallback, useRef } from 'react';

/**
 * Runs what it is given, unless something of that name is under way still, and then answers null: a second tap comes before
 * the first one shows.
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

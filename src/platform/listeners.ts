/** An event with its listeners. */
interface Listeners<Details extends unknown[]> {
  /** A listener that registers twice is called once. Returns the removal of the listener. */
  listen: (listener: (...details: Details) => void) => () => void;
  /** When a listener throws, the others are still called. */
  announce: (...details: Details) => void;
}

export function createListeners<Details extends unknown[] = []>(failureTitle: string): Listeners<Details> {
  const listeners = new Set<(...details: Details) => void>();
  return {
    listen: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    announce: (...details) => {
      for (const listener of listeners) {
        try {
          listener(...details);
        } catch (error) {
          console.error(failureTitle, error);
        }
      }
    },
  };
}

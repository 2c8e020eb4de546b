/** Something that happens now and then, with those who want to hear of it. */
export interface Occasion<Details extends unknown[]> {
  /** Whoever registers twice is called once. Returns the removal of the listener. */
  listen: (listener: (...details: Details) => void) => () => void;
  /** A listener that fails keeps no other from its work. */
  announce: (...details: Details) => void;
}

export function createOccasion<Details extends unknown[] = []>(failureTitle: string): Occasion<Details> {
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

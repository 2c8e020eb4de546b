/** A value with listeners for its changes. */
export interface Signal<Value> {
  get: () => Value;
  set: (value: Value) => void;
  /** Returns the removal of the listener. */
  listen: (listener: (value: Value) => void) => () => void;
}

export function createSignal<Value>(initial: Value): Signal<Value> {
  let current = initial;
  // Each registration is its own object, so a function added twice is called twice and removed
  // singly.
  const registrations = new Set<{ listener: (value: Value) => void }>();
  return {
    get: () => current,
    set: (value) => {
      // An object changed in place counts as the same value and is not announced.
      if (Object.is(value, current)) return;
      current = value;
      // Iterates over a copy, since listeners may add or remove others meanwhile.
      for (const { listener } of [...registrations]) listener(value);
    },
    listen: (listener) => {
      const registration = { listener };
      registrations.add(registration);
      return () => {
        registrations.delete(registration);
      };
    },
  };
}

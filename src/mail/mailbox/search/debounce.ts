interface Debounced {
  call: () => void;
  cancel: () => void;
  isPending: () => boolean;
}

/** Calls `run` when there was no further call for `delay`, and at the latest `longestDelay` after the first call. */
export function debounce(run: () => void, delay: number, longestDelay: number): Debounced {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let firstCallAt = 0;

  const cancel = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  return {
    call() {
      const now = Date.now();
      if (timer === undefined) firstCallAt = now;
      clearTimeout(timer);
      const left = Math.max(0, firstCallAt + longestDelay - now);
      timer = setTimeout(
        () => {
          cancel();
          run();
        },
        Math.min(delay, left),
      );
    },
    cancel,
    isPending: () => timer !== undefined,
  };
}

import type { KeyboardEvent } from 'react';

/** A browser's space bar presses buttons by itself, but no other control that is not drawn by the browser. */
export const pressBySpaceKey = (press: () => void): object => ({
  onKeyDown: (event: KeyboardEvent) => {
    if (event.key !== ' ' || event.repeat) return;
    event.preventDefault();
    press();
  },
});

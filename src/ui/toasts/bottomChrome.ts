import { createSignal } from '@/platform/signal';

/** Whether the current screen has a bottom toolbar. Toasts then appear above it. */
const bottomChrome = createSignal(false);

export const setToastBottomChromeVisible = (isVisible: boolean): void => bottomChrome.set(isVisible);
export const isToastBottomChromeVisible = bottomChrome.get;
export const listenToToastBottomChrome = bottomChrome.listen;

/** The upper edge of something that floats above the toolbar for a while. Toasts appear above it. */
export const floatingTop = createSignal(0);

/** Keeps toasts above this height until the returned function is called. */
export function keepToastsAbove(top: number): () => void {
  floatingTop.set(top);
  return () => floatingTop.set(0);
}

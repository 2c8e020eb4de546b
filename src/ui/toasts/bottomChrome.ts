import { createSignal } from '@/platform/signal';

/** Whether the current screen has a bottom toolbar, above which toasts then sit. */
const bottomChrome = createSignal(false);

export const setToastBottomChromeVisible = (isVisible: boolean): void => bottomChrome.set(isVisible);
export const isToastBottomChromeVisible = bottomChrome.get;
export const listenToToastBottomChrome = bottomChrome.listen;

/** How high something reaches that floats above the toolbar for a while. */
export const floatingTop = createSignal(0);

/** Until the answer is called. */
export function keepToastsAbove(top: number): () => void {
  floatingTop.set(top);
  return () => floatingTop.set(0);
}

import { createSignal } from '@/platform/signal';

/** Whether the current screen has a bottom toolbar, above which toasts then sit. */
const bottomChrome = createSignal(false);

export const setToastBottomChromeVisible = (isVisible: boolean): void => bottomChrome.set(isVisible);
export const isToastBottomChromeVisible = bottomChrome.get;
export const listenToToastBottomChrome = bottomChrome.listen;

/*
 * Rerenders the calling component when the visibility of the toasts' bottom chrome changes.
 */
import { useSyncExternalStore } from 'react';
import { isToastBottomChromeVisible, listenToToastBottomChrome } from './bottomChrome';

export function useToastBottomChromeVisible(): boolean {
  return useSyncExternalStore(listenToToastBottomChrome, isToastBottomChromeVisible);
}

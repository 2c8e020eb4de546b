/*
 * Works out how far toasts stay from the top and bottom edges and passes that to `Toaster`.
 * Heights and sheet state live outside React and are read as external stores, so a change in one
 * of them draws the toasts anew.
 */
import { useSyncExternalStore } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getBottomToolbarControlsTop } from '@/mail/mailbox/toolbar/toolbarGeometry';
import { isLowSheetOpen, listenToOpenSheets } from '@/ui/sheets';
import { floatingTop, Toaster, useToastBottomChromeVisible } from '@/ui/toasts';
import { headerHeight, isBottomTaken } from './navigation/toastClearance';

const TOAST_GAP = 12;

/** Shows all toasts, without covering the phone's bars or the screen's buttons. */
export function ThemedToaster() {
  const insets = useSafeAreaInsets();
  const isAboveToolbar = useToastBottomChromeVisible();
  const bottom = isAboveToolbar ? getBottomToolbarControlsTop(insets.bottom) : insets.bottom;
  const floating = useSyncExternalStore(floatingTop.listen, floatingTop.get);
  const header = useSyncExternalStore(headerHeight.listen, headerHeight.get);
  const isAlwaysAtTop = useSyncExternalStore(isBottomTaken.listen, isBottomTaken.get);
  const isAboveSheet = useSyncExternalStore(listenToOpenSheets, isLowSheetOpen);
  // The larger bottom value wins, not the sum: without a toolbar, an inset of 34 and a floating
  // top of 80 give 80 + 12 = 92.
  return (
    <Toaster
      topOffset={insets.top + (isAboveSheet ? 0 : header) + TOAST_GAP}
      bottomOffset={Math.max(bottom, floating) + TOAST_GAP}
      isBottomTaken={isAlwaysAtTop || isAboveSheet}
    />
  );
}

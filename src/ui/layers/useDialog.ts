import { type RefObject, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { onBackButton } from '@/platform/backButton';
import { holdKeyboardFocus } from '@/platform/keyboardFocus';
import { shieldTaps, shieldTapsUntilRest } from '../controls/TapShield';
import { pushDialog } from './dialogStack';

interface DialogOptions {
  /** False while the dialog closes or the lock page covers it. */
  isActive: boolean;
  /** Called for the Escape key and the back button. The dialog decides whether it closes. */
  onRequestClose: () => void;
  /**
   * The dialog is a part of its screen. The screen stays readable to screen readers, because they would lose the dialog
   * with it.
   */
  isInScreen?: boolean;
  /** The dialog is still moving into place, and taps on it are ignored. */
  isComing?: boolean;
}

/**
 * The behaviour that all dialogs, sheets and menus share: the focus moves into the dialog, stays there and returns at
 * the end. Escape and the back button ask it to close. The second tap of a double tap presses none of its buttons. The
 * ref belongs on the dialog's outermost view.
 */
export function useDialog({
  isActive,
  onRequestClose,
  isInScreen = false,
  isComing = false,
}: DialogOptions): RefObject<View | null> {
  const view = useRef<View>(null);
  const requestClose = useRef(onRequestClose);
  useEffect(() => {
    requestClose.current = onRequestClose;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the dialog opens and when it begins to close
  useEffect(() => {
    if (!isInScreen) shieldTaps();
  }, [isActive, isInScreen]);

  useEffect(() => (isComing ? shieldTapsUntilRest() : undefined), [isComing]);

  useEffect(() => {
    if (!isActive) return;
    const close = () => requestClose.current();
    const endings = [
      ...(isInScreen ? [] : [pushDialog(view)]),
      holdKeyboardFocus(view.current, close),
      onBackButton(
        () => {
          close();
          return true;
        },
        { isDialog: true },
      ),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [isActive, isInScreen]);
  return view;
}

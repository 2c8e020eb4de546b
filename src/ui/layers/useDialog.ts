import { type RefObject, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { onBackButton } from '@/platform/backButton';
import { holdKeyboardFocus } from '@/platform/keyboardFocus';
import { shieldTaps, shieldTapsUntilRest } from '@/ui/controls/TapShield';
import { pushDialog } from './dialogStack';

interface DialogOptions {
  /** False while the lock covers it as well. */
  isActive: boolean;
  /** The Escape key or the back button; the dialog decides whether it closes. */
  onRequestClose: () => void;
  /** It unfolds inside its screen: a screen reader that left the screen would lose it as well. */
  isInScreen?: boolean;
  /** It is still on its way to its place: no tap there is meant for it. */
  isComing?: boolean;
}

/**
 * What every dialog, sheet and menu owes its user: the focus moves in, stays in and goes back, Escape and the back button
 * ask it to close, and a double tap answers nothing. The ref belongs on the dialog's outermost view.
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

  // biome-ignore lint/correctness/useExhaustiveDependencies: as it comes, and as it begins to go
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
      onBackButton(() => {
        close();
        return true;
      }),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [isActive, isInScreen]);
  return view;
}

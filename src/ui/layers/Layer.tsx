import { type RefObject, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { isBehindDialog, listenToDialogs } from './dialogStack';

interface LayerProps extends ViewProps {
  /** The ref from `useDialog`. Absent for the layer of the screens. */
  dialog?: RefObject<View | null>;
  /** The lock page covers this layer: touches, the keyboard and screen readers can't reach it. */
  isCovered: boolean;
  /**
   * For toasts and the like, which lie above dialogs without being one. Screen readers can read them while a dialog is
   * open.
   */
  isAboveDialogs?: boolean;
}

/** A layer of the window. Screen readers reach only the topmost one. */
export function Layer({ dialog, isCovered, isAboveDialogs = false, style, ...view }: LayerProps) {
  const screens = useRef<View>(null);
  const layer = dialog ?? screens;
  const isBehind = useSyncExternalStore(listenToDialogs, () => !isAboveDialogs && isBehindDialog(dialog));
  useLayoutEffect(() => setOutOfReach(layer.current, isCovered), [layer, isCovered]);

  return (
    <View
      role={dialog && 'dialog'}
      // Only the role "dialog" allows `aria-modal`.
      aria-modal={(dialog && view.role !== 'menu' && view.role !== 'none') || undefined}
      {...view}
      ref={layer}
      aria-hidden={isCovered || isBehind}
      style={[style, isCovered && styles.covered]}
    />
  );
}

const styles = StyleSheet.create({ covered: { pointerEvents: 'none' } });

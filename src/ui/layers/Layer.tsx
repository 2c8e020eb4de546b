import { type RefObject, useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { setOutOfReach } from '@/platform/keyboardFocus';
import { isBehindDialog, listenToDialogs } from './dialogStack';

interface LayerProps extends ViewProps {
  /** Of `useDialog`, on a dialog's layer; the screens themselves have none. */
  dialog?: RefObject<View | null>;
  /** Under the lock page: no touch, no keyboard and no screen reader gets in. */
  isCovered: boolean;
  /** Lies over the dialogs without being one: what it tells is heard while they are open. */
  isAboveDialogs?: boolean;
}

/** A layer of the window. Screen readers keep to the topmost one. */
export function Layer({ dialog, isCovered, isAboveDialogs = false, style, ...view }: LayerProps) {
  const screens = useRef<View>(null);
  const layer = dialog ?? screens;
  const isBehind = useSyncExternalStore(listenToDialogs, () => !isAboveDialogs && isBehindDialog(dialog));
  useLayoutEffect(() => setOutOfReach(layer.current, isCovered), [layer, isCovered]);

  return (
    <View
      role={dialog && 'dialog'}
      // Only a dialog may say so: a menu is one by its own role.
      aria-modal={(dialog && view.role !== 'menu' && view.role !== 'none') || undefined}
      {...view}
      ref={layer}
      aria-hidden={isCovered || isBehind}
      style={[style, isCovered && styles.covered]}
    />
  );
}

const styles = StyleSheet.create({ covered: { pointerEvents: 'none' } });

import { useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { createSignal } from '@/platform/signal';

/** The longest between the two taps of a double tap. */
const DOUBLE_TAP_MS = 400;

const isUp = createSignal(false);

/** For a press that closes its screen: a second tap of the same finger is not meant for what lies beneath. */
export const shieldTaps = (): void => isUp.set(true);

/** Stands above all screens, and below what floats over them. */
export function TapShield() {
  const isShown = useSyncExternalStore(isUp.listen, isUp.get);
  useEffect(() => {
    if (!isShown) return;
    const timer = setTimeout(() => isUp.set(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [isShown]);
  return (
    isShown && <View aria-hidden onStartShouldSetResponder={() => true} style={StyleSheet.absoluteFill} />
  );
}

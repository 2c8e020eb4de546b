import { useEffect, useSyncExternalStore } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { createSignal } from '@/platform/signal';

/** The longest between the two taps of a double tap. */
const DOUBLE_TAP_MS = 400;
/** The farthest that the second one falls from the first. */
const REACH = 48;
/** A screen that comes later than this after a touch has nothing to do with it. */
const LATE_MS = 1000;

interface Touch {
  x: number;
  y: number;
  at: number;
}

let latest: Touch | null = null;
const shielded = createSignal<Touch | null>(null);

/** For the view around everything: sees where each touch begins, and takes none. */
export const SEES_TOUCHES = {
  onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) => {
    latest = { x: nativeEvent.pageX, y: nativeEvent.pageY, at: Date.now() };
    return false;
  },
};

/** For when something else comes to lie under the finger: the second tap of a double tap is not meant for it. */
export function shieldTaps(): void {
  if (latest && Date.now() - latest.at < LATE_MS) shielded.set(latest);
}

/** Stands above the screens and their dialogs, and below the lock. */
export function TapShield() {
  const touch = useSyncExternalStore(shielded.listen, shielded.get);
  useEffect(() => {
    if (!touch) return;
    const timer = setTimeout(() => shielded.set(null), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [touch]);
  return (
    touch && (
      <View
        aria-hidden
        onStartShouldSetResponder={() => true}
        style={[styles.shield, { left: touch.x - REACH, top: touch.y - REACH }]}
      />
    )
  );
}

const styles = StyleSheet.create({
  shield: { position: 'absolute', zIndex: 2001, elevation: 2001, width: 2 * REACH, height: 2 * REACH },
});

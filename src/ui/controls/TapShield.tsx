import { useEffect, useSyncExternalStore } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { createSignal } from '@/platform/signal';

/** The longest between the two taps of a double tap. */
const DOUBLE_TAP_MS = 400;
/** The farthest that the second one falls from the first. */
const REACH = 48;
/** A screen that comes later than this after a touch has nothing to do with it. */
const LATE_MS = 1000;
/** Before that nobody has read what has come to rest. */
const READING_MS = 500;
const LONGEST_MS = 3000;

interface Touch {
  x: number;
  y: number;
  at: number;
}

let latest: Touch | null = null;
const shielded = createSignal<Touch | null>(null);
/** What is still on its way to its place. */
const moving = new Set<object>();
let end: ReturnType<typeof setTimeout> | undefined;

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

/**
 * For what takes a while to come, and may ask whether something is to be destroyed: nobody has read it before it rests.
 * Returns the rest, from which the shield holds for a moment longer.
 */
export function shieldTapsUntilRest(): () => void {
  shieldTaps();
  const arrival = {};
  moving.add(arrival);
  return () => {
    if (moving.delete(arrival)) endSoon(READING_MS);
  };
}

function endSoon(delayMs: number): void {
  clearTimeout(end);
  end = setTimeout(() => {
    const touch = shielded.get();
    // What never comes to rest must not keep its place out of reach.
    const isHeld = moving.size > 0 && touch !== null && Date.now() - touch.at < LONGEST_MS;
    if (isHeld) endSoon(READING_MS);
    else shielded.set(null);
  }, delayMs);
}

/** Stands above the screens and their dialogs, and below the lock. */
export function TapShield() {
  const touch = useSyncExternalStore(shielded.listen, shielded.get);
  // From here on what came is drawn as well.
  useEffect(() => {
    if (touch) endSoon(DOUBLE_TAP_MS);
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

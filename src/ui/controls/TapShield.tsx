import { useEffect, useSyncExternalStore } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { createSignal } from '@/platform/signal';

/** The longest time between the two taps of a double tap. */
const DOUBLE_TAP_MS = 400;
/** The largest distance between them. */
const REACH = 48;
/** A screen that opens later than this after a touch was not opened by it. */
const LATE_MS = 1000;
/** Taps are ignored for this long after a dialog has come to rest, because the user needs time to read it. */
const READING_MS = 500;
const LONGEST_MS = 3000;

interface Touch {
  x: number;
  y: number;
  at: number;
}

let latest: Touch | null = null;
const shielded = createSignal<Touch | null>(null);
/** Dialogs that are still moving to their place. */
const moving = new Set<object>();
let end: ReturnType<typeof setTimeout> | undefined;

/** Properties for the outermost view. It notes where each touch begins and leaves the touch to other views. */
export const SEES_TOUCHES = {
  onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) => {
    latest = { x: nativeEvent.pageX, y: nativeEvent.pageY, at: Date.now() };
    return false;
  },
};

/** Call it when other content appears under the finger: the second tap of a double tap must not press it. */
export function shieldTaps(): void {
  if (latest && Date.now() - latest.at < LATE_MS) shielded.set(latest);
}

/**
 * For a dialog that moves into place, and may ask whether to destroy something: the user must be able to read it before
 * a tap counts. Call the returned function when the dialog has come to rest. Taps count again shortly after.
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
    // Limited, in case a dialog never reports that it has come to rest.
    const isHeld = moving.size > 0 && touch !== null && Date.now() - touch.at < LONGEST_MS;
    if (isHeld) endSoon(READING_MS);
    else shielded.set(null);
  }, delayMs);
}

/** Catches taps above the screens and dialogs, and below the lock page. */
export function TapShield() {
  const touch = useSyncExternalStore(shielded.listen, shielded.get);
  // Begins to count when the new content has been drawn.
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

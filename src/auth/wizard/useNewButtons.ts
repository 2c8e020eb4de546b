import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

/**
 * The next step's buttons appear where the last ones were. For this time they ignore taps, so that a double tap presses
 * only the first.
 */
export const DOUBLE_TAP_MS = 300;

/** The style for the view around a step's buttons, which ignores touches at first. */
export function useNewButtons() {
  const [isDeaf, setDeaf] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setDeaf(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, []);
  return isDeaf && styles.deaf;
}

const styles = StyleSheet.create({ deaf: { pointerEvents: 'box-only' } });

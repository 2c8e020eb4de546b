import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

/** The next step's buttons stand where the last one's did: the second tap of a double tap is not meant for them. */
export const DOUBLE_TAP_MS = 300;

/** What the buttons of a step lie in has this style, by which they are deaf at first. */
export function useNewButtons() {
  const [isDeaf, setDeaf] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setDeaf(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, []);
  return isDeaf && styles.deaf;
}

const styles = StyleSheet.create({ deaf: { pointerEvents: 'box-only' } });

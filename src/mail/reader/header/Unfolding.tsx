/*
 * Keeps the content mounted for as long as it is visible, including the time it takes to fold.
 * `Unfolding` decides whether it is drawn, and `Moving` animates it and reports when it has
 * closed.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

const MOTION = { duration: 300, easing: Easing.bezier(0.25, 0.1, 0.25, 1) };
/**
 * The limit grows to this height, not to the content's: content 200 high is fully uncovered at a
 * progress of 0.2.
 */
const TALLEST_IN_MOTION = 1000;

interface UnfoldingProps {
  isOpen: boolean;
  children: ReactNode;
}

/** Animates its content open and closed. While closed, the content isn't rendered. */
export function Unfolding({ isOpen, children }: UnfoldingProps) {
  const [isDrawn, setDrawn] = useState(isOpen);
  // Set during render, so the content mounts without waiting for an effect.
  if (isOpen && !isDrawn) setDrawn(true);
  return (
    isDrawn && (
      <Moving isOpen={isOpen} onFolded={setDrawn}>
        {children}
      </Moving>
    )
  );
}

function Moving({ isOpen, onFolded, children }: UnfoldingProps & { onFolded: (isDrawn: false) => void }) {
  // Starts at 0 even if `isOpen` is true, so newly mounted content unfolds.
  const progress = useSharedValue(0);
  useEffect(() => {
    // Opening again midway cancels the folding; `hasFinished` is then false and the content stays.
    // The callback runs on the UI thread, hence `scheduleOnRN`.
    progress.value = withTiming(isOpen ? 1 : 0, MOTION, (hasFinished) => {
      if (hasFinished && !isOpen) scheduleOnRN(onFolded, false);
    });
  }, [isOpen, progress, onFolded]);

  const look = useAnimatedStyle(() => ({
    opacity: progress.value,
    // When open, the height has no limit: a message may have a hundred recipients.
    maxHeight: progress.value === 1 ? 1e6 : TALLEST_IN_MOTION * progress.value,
  }));
  return <Animated.View style={[styles.box, look]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden', borderRadius: 8, marginBottom: 12 } });

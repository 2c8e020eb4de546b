/*
 * Draws a pulsing column of bars in the shape of text lines. The layout effect is `holdIdleTasks`
 * itself, so what that returns becomes the cleanup on unmount.
 */
import { memo, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { holdIdleTasks } from '@/platform/idle';
import { Pulse } from '@/ui/controls';
import { useTheme } from '@/ui/theme';

/**
 * The widths also serve as React keys, so no two may be equal.
 */
const LINES = ['100%', '85%', '70%', '95%', '60%', '80%', '90%'] as const;

const LINE_HEIGHT = 20;
const GAP = 12;
/**
 * The last line has no gap below it: 7 * (20 + 12) - 12 = 212.
 */
export const BODY_PLACEHOLDER_HEIGHT = LINES.length * (LINE_HEIGHT + GAP) - GAP;

/** Shown until the message's text is ready. It also holds back work that can wait until then. */
export const BodyPlaceholder = memo(function BodyPlaceholder() {
  const { backgrounds, borders } = useTheme();
  useLayoutEffect(holdIdleTasks, []);
  return (
    <Pulse
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Loading message"
      style={styles.lines}
    >
      {LINES.map((width) => (
        <View key={width} style={[styles.line, backgrounds.skeleton, borders.rounded_4, { width }]} />
      ))}
    </Pulse>
  );
});

const styles = StyleSheet.create({ lines: { gap: GAP }, line: { height: LINE_HEIGHT } });

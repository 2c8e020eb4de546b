/*
 * Stacks the suggestions in one column and shows it through a window that is a single row high. A
 * timer advances `selected`, and the column moves up by that many rows in a short transition. The
 * other rows stay mounted, so `tabIndex` and `aria-hidden` keep them from the keyboard's focus and
 * from screen readers.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useReducedMotion } from 'react-native-reanimated';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { PromptSuggestion } from './suggestions';

interface SuggestionWheelProps {
  suggestions: readonly PromptSuggestion[];
  /** Gets the chosen suggestion, or an empty text when the user wants to write one. */
  onChoose: (prompt: string) => void;
}

const TURN_MS = 3000;
/**
 * The window, the rows and the shift must share this height, or the column would stop between two
 * rows. For index 3 it is moved up by 72.
 */
const ROW_HEIGHT = 24;

/** Shows one suggestion after another. A press on one chooses it; a press beside it lets the user write. */
export function SuggestionWheel({ suggestions, onChoose }: SuggestionWheelProps) {
  const { colors } = useTheme();
  // With reduced motion the timer doesn't run, so the wheel stays at the suggestion it shows,
  // which is the first one from the start.
  const isStill = useReducedMotion();
  const [selected, setSelected] = useState(0);
  /** The suggestions stop changing while one of them has the keyboard's focus. */
  const [isHeld, setHeld] = useState(false);
  // Starts anew when the focus leaves, so the suggestion in view gets its full 3 seconds again.
  // The update takes the index from React instead of the closure, so the timer needn't be
  // restarted at each turn. With four suggestions the index runs 0, 1, 2, 3, 0, and the last step
  // glides back over the whole column.
  useEffect(() => {
    if (isStill || isHeld) return;
    const timer = setInterval(() => setSelected((index) => (index + 1) % suggestions.length), TURN_MS);
    return () => clearInterval(timer);
  }, [isStill, isHeld, suggestions.length]);

  return (
    <View onFocus={() => setHeld(true)} onBlur={() => setHeld(false)} style={styles.window}>
      <Animated.View style={[TURNING, { transform: [{ translateY: -ROW_HEIGHT * selected }] }]}>
        {suggestions.map(({ id, label }, index) => (
          <View
            key={id}
            aria-hidden={index !== selected}
            style={[styles.row, index !== selected && styles.dimmed]}
          >
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="Write your own request"
              accessibilityHint={`Suggested: ${label}`}
              tabIndex={index === selected ? 0 : -1}
              hitSlop={TOUCH}
              onPress={() => onChoose('')}
              style={styles.suggestion}
            >
              <Typography numberOfLines={1} color={colors.textTertiary} style={styles.label}>
                {label}
              </Typography>
            </Pressable>
            <Touchable
              accessibilityLabel={`Use: ${label}`}
              tabIndex={index === selected ? 0 : -1}
              hitSlop={TOUCH}
              onPress={() => onChoose(label)}
            >
              <Typography color={colors.textSecondary} style={styles.insert}>
                ↵
              </Typography>
            </Touchable>
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

/**
 * Must stay well below `TURN_MS`, so that a row comes to rest before the next turn begins.
 */
const TURNING = {
  transitionProperty: 'transform',
  transitionDuration: 400,
  transitionTimingFunction: 'ease-out',
} as const;
const TOUCH = { top: 10, bottom: 10, left: 12, right: 8 };

const styles = StyleSheet.create({
  window: { flex: 1, height: ROW_HEIGHT, overflow: 'hidden' },
  row: { height: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8 },
  dimmed: { opacity: 0.3 },
  suggestion: { flex: 1, minWidth: 0 },
  label: { fontSize: 13, lineHeight: 18 },
  insert: { fontSize: 15, lineHeight: 20 },
});

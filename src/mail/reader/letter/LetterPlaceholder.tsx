/*
 * Draws a stack of skeleton lines in place of a text and exports its height, worked out from the
 * same constants.
 */
import { View } from 'react-native';
import { Skeleton } from '@/ui/controls';

/**
 * Each width is also the React key of its line, so no two may be equal.
 */
const LINES = ['100%', '85%', '70%', '95%', '60%', '80%', '90%'] as const;

const LINE_HEIGHT = 20;
const GAP = 12;
/**
 * No gap follows the last line: 7 * (20 + 12) - 12 = 212.
 */
export const LETTER_PLACEHOLDER_HEIGHT = LINES.length * (LINE_HEIGHT + GAP) - GAP;

/** Stands where the letter will be. */
export function LetterPlaceholder() {
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Loading message"
      style={{ gap: GAP }}
    >
      {LINES.map((width) => (
        <Skeleton key={width} loading width={width} height={LINE_HEIGHT} />
      ))}
    </View>
  );
}

/*
 * Draws one button with two faces, a word and a check mark, and blends them with a single progress
 * value from 0 to 1. The isReordering prop starts a spring on that value, and the width, the word
 * and the mark are all computed from it, so they can't drift apart. The mode itself belongs to the
 * parent, which changes it in onPress.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { GlassControl } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import { Typography } from '@/ui/typography';
import { SHEET_ACCENT } from '../sheets/RowBlock';

const HEADER_ACTION_SIZE = 44;
const REORDER_ACTION_WIDTH = 116;
/**
 * Clamping stops the spring at its target, so progress doesn't overshoot and the button doesn't
 * get narrower than 44.
 */
const MODE_SPRING = { damping: 28, mass: 0.9, stiffness: 420, overshootClamping: true };

interface ReorderActionProps {
  isReordering: boolean;
  onPress: () => void;
}

/** The button that starts and ends the reordering. Its word shrinks to a check mark while the user moves folders. */
export function ReorderAction({ isReordering, onPress }: ReorderActionProps) {
  // Starts at 0 whatever the prop says, so a button mounted during reordering animates to the
  // check mark.
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.value = withSpring(isReordering ? 1 : 0, MODE_SPRING);
  }, [isReordering, progress]);

  // Goes from 116 down to 44: at progress 0.5 the width is 116 - 72 * 0.5 = 80.
  const control = useAnimatedStyle(() => ({
    width: REORDER_ACTION_WIDTH + (HEADER_ACTION_SIZE - REORDER_ACTION_WIDTH) * progress.value,
  }));
  const word = useAnimatedStyle(() => ({
    opacity: 1 - progress.value,
    transform: [{ scale: 1 - 0.04 * progress.value }],
  }));
  // Runs against the word: at 0.5 both have opacity 0.5, while the mark has grown to 0.93 of its
  // size.
  const mark = useAnimatedStyle(() => ({
    opacity: progress.value,
    transform: [{ scale: 0.86 + 0.14 * progress.value }],
  }));
  return (
    <Animated.View style={control}>
      <GlassControl
        accessibilityLabel={isReordering ? 'Finish reordering' : 'Reorganize folders'}
        nativeFillColor={isReordering ? SHEET_ACCENT : ''}
        padding={0}
        onPress={onPress}
        style={styles.control}
      >
        <Animated.View style={[styles.word, word]}>
          <Typography weight="500" numberOfLines={1}>
            Reorganize
          </Typography>
        </Animated.View>
        <Animated.View style={mark}>
          <Icon name="apply" size={22} color="#FFFFFF" />
        </Animated.View>
      </GlassControl>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  control: { height: HEADER_ACTION_SIZE, overflow: 'hidden' },
  // Always as wide as the word, so that the shrinking button doesn't wrap it.
  word: { position: 'absolute', width: REORDER_ACTION_WIDTH, alignItems: 'center' },
});

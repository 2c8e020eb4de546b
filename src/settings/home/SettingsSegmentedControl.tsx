/*
 * Draws a row of equally wide tabs with a thumb that slides under the selected one. The parent
 * owns the selected value; the control itself keeps only its measured width, from which the size
 * and position of the thumb are calculated. A press reports the new value through onChange, and
 * the thumb moves once the parent passes that value back.
 */
import { useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  type CSSTransitionProperties,
  cubicBezier,
  useReducedMotion,
} from 'react-native-reanimated';
import { useHaptics } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * Used both in the styles and in the thumb's arithmetic, as is GAP, so the thumb stays aligned
 * with the tabs when either changes.
 */
const PADDING = 2;
const GAP = 4;
const MOVE_MS = 220;

interface SettingsSegmentedControlProps<Value extends string> {
  /**
   * Each value must be unique, as it serves as the key and as part of the test id.
   */
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
  accessibilityLabel: string;
  style?: StyleProp<ViewStyle>;
  testID: string;
}

export function SettingsSegmentedControl<Value extends string>({
  options,
  value,
  onChange,
  accessibilityLabel,
  style,
  testID,
}: SettingsSegmentedControlProps<Value>) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const isMotionReduced = useReducedMotion();
  // Zero until the first layout. The thumb is not drawn before that, as its width would come out
  // negative.
  const [width, setWidth] = useState(0);
  // At least 1, so an empty list doesn't lead to a division by zero.
  const count = Math.max(options.length, 1);
  // With a width of 300 and two options: (300 - 4 - 4) / 2 = 146. The second tab then lies 146 + 4
  // = 150 to the right of the first.
  const thumbWidth = (width - 2 * PADDING - GAP * (count - 1)) / count;
  // findIndex gives -1 for a value that is not among the options; the thumb then rests under the
  // first one, though no tab is marked as selected.
  const index = Math.max(
    options.findIndex((option) => option.value === value),
    0,
  );
  const select = (chosen: Value) => {
    // Pressing the selected tab again neither vibrates nor calls onChange.
    if (chosen === value) return;
    triggerLight();
    onChange(chosen);
  };
  return (
    <View
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, { backgroundColor: colors.borderDividerStroke }, style]}
      testID={testID}
    >
      {width > 0 && (
        <Animated.View
          style={[
            styles.thumb,
            movement,
            {
              width: thumbWidth,
              backgroundColor: colors.bgMajorElement,
              transform: [{ translateX: index * (thumbWidth + GAP) }],
              transitionDuration: isMotionReduced ? 0 : MOVE_MS,
            },
          ]}
          testID={`${testID}-thumb`}
        />
      )}
      {options.map((option) => {
        const isSelected = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityLabel={option.label}
            accessibilityRole="tab"
            aria-selected={isSelected}
            onPress={() => select(option.value)}
            style={styles.option}
            testID={`${testID}-${option.value}`}
          >
            <Typography
              align="center"
              numberOfLines={1}
              variant="description"
              weight={isSelected ? '600' : '400'}
            >
              {option.label}
            </Typography>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The width is animated along with the position, so the thumb also follows smoothly when the
 * control is resized. The duration is set in the component, where it becomes 0 if the user prefers
 * reduced motion.
 */
const movement: CSSTransitionProperties = {
  transitionProperty: ['transform', 'width'],
  transitionTimingFunction: cubicBezier(0.215, 0.61, 0.355, 1),
};

const styles = StyleSheet.create({
  track: { flexDirection: 'row', gap: GAP, padding: PADDING, borderRadius: 24 },
  thumb: {
    position: 'absolute',
    top: PADDING,
    bottom: PADDING,
    left: PADDING,
    borderRadius: 22,
    boxShadow: '0 1px 4px rgba(0, 0, 0, 0.12)',
    pointerEvents: 'none',
  },
  option: { flex: 1, justifyContent: 'center', minHeight: 44, paddingHorizontal: 8, borderRadius: 22 },
});

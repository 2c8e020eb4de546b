/*
 * Wraps React Native's Pressable so that a press moves one shared value between 0 at rest and 1
 * when pressed. The press handlers start that movement and then call the caller's own handlers,
 * while the animated style derives opacity and scale from the value, so the movement needs no
 * React render. Other props go on to Pressable as they are.
 */
import {
  type GestureResponderEvent,
  Pressable,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

/**
 * Pressable also takes a function as its style. Here only plain styles are allowed, because the
 * style is combined with the animated one in an array.
 */
interface SmartPressableProps extends Omit<PressableProps, 'style'> {
  style?: StyleProp<ViewStyle>;
  pressedScale?: number;
  pressedOpacity?: number;
}

const MovingPressable = Animated.createAnimatedComponent(Pressable);

const PRESS = { duration: 90, easing: Easing.out(Easing.quad) };
const RELEASE = { duration: 180, easing: Easing.out(Easing.cubic) };

/** A control on a card, which shrinks and fades a little while it is pressed. */
export function SmartPressable({
  style,
  pressedScale = 0.97,
  pressedOpacity = 0.8,
  onPressIn,
  onPressOut,
  disabled = false,
  ...control
}: SmartPressableProps) {
  const isMotionReduced = useReducedMotion();
  const pressed = useSharedValue(0);
  // Where the system asks for reduced motion, both ends of the scale are 1, so the control keeps
  // its size and only fades.
  const scale = isMotionReduced ? 1 : pressedScale;
  // Halfway through a press, at 0.5, the defaults give an opacity of 0.9 and a scale of 0.985.
  const look = useAnimatedStyle(() => ({
    opacity: interpolate(pressed.value, [0, 1], [1, pressedOpacity]),
    transform: [{ scale: interpolate(pressed.value, [0, 1], [1, scale]) }],
  }));
  // A disabled control gets neither the animation nor the caller's onPressIn and onPressOut.
  const feedback = disabled
    ? undefined
    : {
        onPressIn(event: GestureResponderEvent) {
          pressed.value = withTiming(1, PRESS);
          onPressIn?.(event);
        },
        onPressOut(event: GestureResponderEvent) {
          pressed.value = withTiming(0, RELEASE);
          onPressOut?.(event);
        },
      };
  // The animated style comes last, so its opacity and transform replace those in the caller's
  // style.
  return <MovingPressable {...control} {...feedback} disabled={disabled} style={[style, look]} />;
}

import type { ReactNode } from 'react';
import { type GestureResponderEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { RainbowLoader } from '../controls';
import { useStableCallback } from '../hooks';
import { useTheme } from '../theme';

interface PullToRefreshProps {
  refreshing: boolean;
  /** Absent while the list can't be refreshed. */
  onRefresh: (() => void) | undefined;
  /** The list sets these two and passes itself as the child. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The position of the spinner during the refresh. The user has to pull it this far. */
const SPINNER_OFFSET = 56;
const FURTHEST = 1.5 * SPINNER_OFFSET;
const SPINNER_SIZE = 40;
/** The spinner moves this part of the finger's way, as if held by a spring. */
const RESISTANCE = 0.5;

/**
 * Pull to refresh for browsers, which have no such control. It follows only touches that begin at the top of the list.
 * Elsewhere the list scrolls.
 */
export function PullToRefresh({ refreshing, onRefresh, style, children }: PullToRefreshProps) {
  const { colors } = useTheme();
  const pulled = useSharedValue(0);
  const waiting = useDerivedValue(() => withTiming(refreshing ? SPINNER_OFFSET : 0, { duration: 200 }));
  const spinner = useAnimatedStyle(() => {
    const offset = Math.max(pulled.value, waiting.value);
    return {
      opacity: Math.min(1, offset / SPINNER_OFFSET),
      transform: [{ translateY: offset - SPINNER_SIZE }, { rotate: `${pulled.value * 3}deg` }],
    };
  });

  const finish = useStableCallback((isPulled: boolean) => {
    if (isPulled && pulled.value >= SPINNER_OFFSET && !refreshing) onRefresh?.();
    pulled.value = withTiming(0, { duration: 200 });
  });

  const begin = ({ currentTarget, target, nativeEvent }: GestureResponderEvent) => {
    const list = (currentTarget as unknown as HTMLElement).querySelector(':scope > :first-child');
    const [first, ...others] = nativeEvent.touches;
    let start = list && list.scrollTop <= 0 && onRefresh && others.length === 0 ? first : undefined;
    const move = ({ touches }: TouchEvent) => {
      const touch = touches.length === 1 ? touches[0] : undefined;
      if (!start || !touch) return;
      const down = touch.pageY - start.pageY;
      // A sideways movement belongs to a row or the pager, and an upward one to the list.
      if (pulled.value === 0 && Math.abs(touch.pageX - start.pageX) >= Math.abs(down)) start = undefined;
      else pulled.value = Math.min(FURTHEST, Math.max(0, down * RESISTANCE));
    };
    const gesture = new AbortController();
    const end = () => {
      gesture.abort();
      finish(start !== undefined);
    };
    // If the list changes under the finger, only the touched element hears of the finger: it has left the page.
    const touched = target as unknown as HTMLElement;
    const { signal } = gesture;
    touched.addEventListener('touchmove', move, { passive: true, signal });
    for (const name of ['touchend', 'touchcancel']) touched.addEventListener(name, end, { signal });
  };

  return (
    <View style={[styles.fill, style]} onTouchStart={begin}>
      {children}
      <Animated.View
        accessibilityLabel="Refreshing"
        accessibilityRole="progressbar"
        aria-hidden={!refreshing}
        style={[styles.spinner, { backgroundColor: colors.bgElevated }, spinner]}
      >
        <RainbowLoader spinning={refreshing} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  spinner: {
    position: 'absolute',
    top: 0,
    alignSelf: 'center',
    width: SPINNER_SIZE,
    height: SPINNER_SIZE,
    borderRadius: SPINNER_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.18)',
    pointerEvents: 'none',
  },
});

import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { lendFocus } from '@/platform/keyboardFocus';
import { useIsKeyboardUp } from '@/platform/keyboardRoom';
import { Layer, useIsCovered, usePresence } from '@/ui/layers';
import { toasts } from './showToasts';
import type { ShownToast } from './toastPresenter';

const RETURN_MS = 140;
/** How far or how fast a finger has to move a toast to throw it away. */
const SWIPE_DISTANCE = 56;
const SWIPE_VELOCITY = 600;

interface ToastFrameProps {
  toast: ShownToast;
  isAtTop: boolean;
  isLeaving: boolean;
  onGone: (toast: ShownToast) => void;
}

/** Slides in from its edge and can be swiped away sideways or back over that edge. */
function ToastFrame({ toast, isAtTop, isLeaving, onGone }: ToastFrameProps) {
  const edge = isAtTop ? -1 : 1;
  const presence = usePresence(!isLeaving, () => onGone(toast));
  const frame = useRef<View>(null);
  // Whoever undoes by keyboard goes on where they were.
  useEffect(() => (isLeaving ? undefined : lendFocus(frame.current)), [isLeaving]);
  const dragX = useSharedValue(0);
  const dragY = useSharedValue(0);

  const swipe = Gesture.Pan()
    .onUpdate(({ translationX, translationY }) => {
      dragX.value = translationX;
      dragY.value = Math.max(0, translationY * edge) * edge;
    })
    .onEnd(({ velocityX, velocityY }) => {
      const isThrown =
        Math.abs(dragX.value) > SWIPE_DISTANCE ||
        Math.abs(velocityX) > SWIPE_VELOCITY ||
        Math.abs(dragY.value) > SWIPE_DISTANCE / 2 ||
        velocityY * edge > SWIPE_VELOCITY;
      if (isThrown) {
        scheduleOnRN(toasts.swipeAway, toast.id);
      } else {
        dragX.value = withTiming(0, { duration: RETURN_MS });
        dragY.value = withTiming(0, { duration: RETURN_MS });
      }
    });

  const style = useAnimatedStyle(() => ({
    opacity: presence.value,
    transform: [{ translateX: dragX.value }, { translateY: dragY.value + (1 - presence.value) * 24 * edge }],
  }));

  return (
    <View ref={frame} style={styles.frame}>
      <GestureDetector gesture={swipe}>
        <Animated.View style={style}>{toast.content}</Animated.View>
      </GestureDetector>
    </View>
  );
}

interface ToasterProps {
  /** The room above a toast at the top, for the buttons of a header. */
  topOffset: number;
  /** The room below one at the bottom. Both include the safe area. */
  bottomOffset: number;
  /** The bottom belongs to the screen's buttons: every toast comes from the top. */
  isBottomTaken?: boolean;
}

/** Mounted once: every toast is drawn here. */
export function Toaster({ topOffset, bottomOffset, isBottomTaken = false }: ToasterProps) {
  const shown = useSyncExternalStore(toasts.shown.listen, toasts.shown.get);
  const [drawn, setDrawn] = useState(shown);
  if (shown && shown !== drawn) setDrawn(shown);
  const forget = (toast: ShownToast) => setDrawn((current) => (current === toast ? null : current));

  const { left, right } = useSafeAreaInsets();
  const isCovered = useIsCovered();
  const isKeyboardUp = useIsKeyboardUp();
  // The keyboard hides the bottom of the window.
  const isAtTop = drawn?.position === 'top-center' || isKeyboardUp || isBottomTaken;
  const place = isAtTop ? { top: topOffset } : { bottom: bottomOffset };
  return (
    <Layer isAboveDialogs isCovered={isCovered} style={styles.layer}>
      {/* It stands there before a toast comes, or nobody would read the toast out. */}
      <View
        accessibilityLiveRegion="polite"
        style={[styles.place, place, { paddingLeft: left, paddingRight: right }]}
      >
        {drawn && (
          <ToastFrame
            key={drawn.id}
            toast={drawn}
            isAtTop={isAtTop}
            isLeaving={shown === null}
            onGone={forget}
          />
        )}
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 1000, elevation: 1000, pointerEvents: 'box-none' },
  // No wider than the toast: what lies beside it can be touched.
  frame: { alignSelf: 'center' },
  place: { position: 'absolute', left: 0, right: 0, pointerEvents: 'box-none' },
});

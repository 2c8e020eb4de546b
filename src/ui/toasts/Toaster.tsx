import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { lendFocus } from '@/platform/keyboardFocus';
import { useIsKeyboardUp } from '@/platform/keyboardRoom';
import { Layer, useIsCovered, usePresence } from '../layers';
import { toasts } from './showToasts';
import type { ShownToast } from './toastPresenter';

const RETURN_MS = 140;
/** The distance or speed of a swipe that removes a toast. */
const SWIPE_DISTANCE = 56;
const SWIPE_VELOCITY = 600;

interface ToastFrameProps {
  toast: ShownToast;
  isAtTop: boolean;
  isLeaving: boolean;
  onGone: (toast: ShownToast) => void;
}

/** Slides in from its edge. The user can swipe it away, sideways or back over that edge. */
function ToastFrame({ toast, isAtTop, isLeaving, onGone }: ToastFrameProps) {
  const edge = isAtTop ? -1 : 1;
  const presence = usePresence(!isLeaving, () => onGone(toast));
  const frame = useRef<View>(null);
  // After an undo by keyboard the focus returns to where it was.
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
  /** The space above a toast at the top, for the buttons of a header. */
  topOffset: number;
  /** The space below a toast at the bottom. Both include the safe area. */
  bottomOffset: number;
  /** The screen has buttons at the bottom, so all toasts appear at the top. */
  isBottomTaken?: boolean;
}

/** Draws all toasts. Mounted once. */
export function Toaster({ topOffset, bottomOffset, isBottomTaken = false }: ToasterProps) {
  const shown = useSyncExternalStore(toasts.shown.listen, toasts.shown.get);
  const [drawn, setDrawn] = useState(shown);
  if (shown && shown !== drawn) setDrawn(shown);
  const forget = (toast: ShownToast) => setDrawn((current) => (current === toast ? null : current));

  const { left, right } = useSafeAreaInsets();
  const isCovered = useIsCovered();
  const isKeyboardUp = useIsKeyboardUp();
  // The keyboard covers the bottom of the window.
  const isAtTop = drawn?.position === 'top-center' || isKeyboardUp || isBottomTaken;
  const place = isAtTop ? { top: topOffset } : { bottom: bottomOffset };
  return (
    <Layer isAboveDialogs isCovered={isCovered} style={styles.layer}>
      {/* Always mounted: screen readers announce changes only in an element that exists already. */}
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
  // Only as wide as the toast, so that touches beside it reach the screen.
  frame: { alignSelf: 'center' },
  place: { position: 'absolute', left: 0, right: 0, pointerEvents: 'box-none' },
});

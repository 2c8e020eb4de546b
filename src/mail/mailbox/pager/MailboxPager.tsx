import { type ReactNode, type Ref, useImperativeHandle, useLayoutEffect, useMemo } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import type { PagerScrollState } from './folderPager';
import { getRestingPage, getSettlingTime, resistOverdrag } from './pageMotion';
import { usePageProgress } from './usePageProgress';

export interface MailboxPagerHandle {
  setPage: (index: number) => void;
  /** Moves to the page without calling any of the handlers. */
  setPageWithoutAnimation: (index: number) => void;
  setScrollEnabled: (enabled: boolean) => void;
}

interface MailboxPagerProps {
  ref: Ref<MailboxPagerHandle>;
  initialPage: number;
  /** Counts the pages that aren't drawn, too. */
  pageCount: number;
  /**
   * Called with the page at which the pager will rest, when the finger lifts or after `setPage`. It comes before the
   * state "idle".
   */
  onPageSelected: (position: number) => void;
  onPageScrollStateChanged: (state: PagerScrollState) => void;
  onVisiblePageChanged: (position: number) => void;
  children: ReactNode;
}

/**
 * The pager starts after a longer drag than rows, which are dragged aside, and lists, which scroll. So these take the
 * touch first.
 */
const DRAG_START = 12;
const TAB_PRESS_MS = 300;
const easing = Easing.out(Easing.cubic);

/**
 * Shows pages side by side. They move on the animation thread, so that work of the application doesn't hold them up.
 */
export function MailboxPager({ ref, initialPage, pageCount, children, ...events }: MailboxPagerProps) {
  const window = useWindowDimensions();
  const progress = usePageProgress();
  const width = useSharedValue(window.width);
  const isScrollEnabled = useSharedValue(true);
  const dragStart = useSharedValue(initialPage);

  const lastPage = pageCount - 1;

  // biome-ignore lint/correctness/useExhaustiveDependencies: only the first page counts; later the pager moves by its handle
  useLayoutEffect(() => {
    progress.value = initialPage;
  }, []);

  const reportState = useStableCallback(events.onPageScrollStateChanged);
  const reportSelected = useStableCallback(events.onPageSelected);
  const reportVisible = useStableCallback(events.onVisiblePageChanged);

  const { settle, pan } = useMemo(() => {
    const settle = (page: number, duration: number) => {
      'worklet';
      scheduleOnRN(reportState, 'settling');
      scheduleOnRN(reportSelected, page);
      progress.value = withTiming(page, { duration, easing }, (isFinished) => {
        if (isFinished) scheduleOnRN(reportState, 'idle');
      });
    };
    const pan = Gesture.Pan()
      .maxPointers(1)
      .activeOffsetX([-DRAG_START, DRAG_START])
      .failOffsetY([-DRAG_START, DRAG_START])
      .onTouchesDown((_event, manager) => {
        if (!isScrollEnabled.value) manager.fail();
      })
      .onStart(() => {
        cancelAnimation(progress);
        dragStart.value = progress.value;
        scheduleOnRN(reportState, 'dragging');
      })
      .onUpdate(({ translationX }) => {
        progress.value = resistOverdrag(dragStart.value - translationX / width.value, lastPage);
      })
      .onEnd(({ velocityX }) => {
        const speed = -velocityX / width.value;
        const page = getRestingPage(progress.value, speed, lastPage);
        settle(page, getSettlingTime(page - progress.value, speed));
      });
    return { settle, pan };
  }, [progress, dragStart, width, lastPage, isScrollEnabled, reportState, reportSelected]);

  useImperativeHandle(
    ref,
    () => ({
      setPage: (index) => scheduleOnUI(settle, index, TAB_PRESS_MS),
      setPageWithoutAnimation: (index) => {
        progress.value = index;
      },
      setScrollEnabled: (enabled) => {
        isScrollEnabled.value = enabled;
      },
    }),
    [settle, progress, isScrollEnabled],
  );

  useAnimatedReaction(
    () => Math.min(lastPage, Math.max(0, Math.round(progress.value))),
    (page, before) => {
      if (before !== null && page !== before) scheduleOnRN(reportVisible, page);
    },
  );

  const strip = useAnimatedStyle(() => ({ transform: [{ translateX: -progress.value * width.value }] }));

  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View
        style={styles.pager}
        onLayout={({ nativeEvent }) => {
          width.value = nativeEvent.layout.width;
        }}
      >
        <Animated.View style={[styles.strip, { width: `${pageCount * 100}%` }, strip]}>
          {children}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

/**
 * With "hidden" the browser could still scroll, for instance to a word found on another page, and would leave the pager
 * there.
 */
const clipped = Platform.select({
  web: { overflow: 'clip' } as object,
  default: { overflow: 'hidden' } as ViewStyle,
});

const styles = StyleSheet.create({
  pager: { flex: 1, ...clipped },
  // As wide as all pages together, because the phone delivers touches only inside a view's bounds.
  strip: { flex: 1 },
});

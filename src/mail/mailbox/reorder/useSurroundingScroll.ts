/*
 * Collects what a drag needs to know about the scroll view around the list: its offset, its
 * largest offset and its visible area. The page has to put `scroll.ref` and both handlers on the
 * same scroll view; while `end` is 0, a drag doesn't scroll the list.
 */
import { useMemo, useRef } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import type Animated from 'react-native-reanimated';
import { useAnimatedRef, useScrollOffset, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { SurroundingScroll } from './types';

/** Connects a page's scroll view to the reorderable list in it. `top` is the lower edge of the page's header. */
export function useSurroundingScroll(top: number) {
  const { height } = useWindowDimensions();
  const bottom = height - useSafeAreaInsets().bottom;
  const ref = useAnimatedRef<Animated.ScrollView>();
  const y = useScrollOffset(ref);
  const end = useSharedValue(0);
  // The two heights arrive in separate events, so each is kept for when the other changes.
  const heights = useRef({ view: 0, content: 0 });
  const measure = (change: Partial<typeof heights.current>) => {
    Object.assign(heights.current, change);
    // Content of 1200 in a view of 700 gives 500, and content that fits gives 0.
    end.value = Math.max(0, heights.current.content - heights.current.view);
  };
  return {
    scroll: useMemo<SurroundingScroll>(() => ({ ref, y, end, top, bottom }), [ref, y, end, top, bottom]),
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => measure({ view: nativeEvent.layout.height }),
    onContentSizeChange: (_width: number, content: number) => measure({ content }),
  };
}

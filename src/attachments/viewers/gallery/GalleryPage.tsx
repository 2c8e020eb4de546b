/*
 * Places one page in the gallery's row and moves it by the gallery's shared values. Those values
 * exist once for the whole gallery, so each page compares its index with the current page before
 * it applies them.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { getPullScale, PAGE_GAP, type Size } from './galleryMotion';
import type { GalleryPosition } from './useGalleryPosition';

interface GalleryPageProps {
  index: number;
  at: GalleryPosition;
  screen: Size;
  /** Screen readers read only this page. */
  isCurrent: boolean;
  children: ReactNode;
}

/** One page of the gallery. Only the page at rest can be enlarged and dragged. */
export function GalleryPage({ index, at, screen, isCurrent, children }: GalleryPageProps) {
  const { page, zoom, x, y, pullX, pullY } = at;
  const { width, height } = screen;
  const place = useAnimatedStyle(() => {
    // Without this check the neighbours would zoom and move along with the current page.
    if (page.value !== index) return { transform: [{ translateX: 0 }, { translateY: 0 }, { scale: 1 }] };
    return {
      transform: [
        { translateX: x.value + pullX.value },
        { translateY: y.value + pullY.value },
        { scale: zoom.value * getPullScale(pullY.value, height) },
      ],
    };
  });
  // The gap belongs to the step between pages: at a width of 400, page 2 starts at 848.
  // ImageGallery moves the row by the same step, so both must change together.
  return (
    <Animated.View
      aria-hidden={!isCurrent}
      style={[styles.page, { left: index * (width + PAGE_GAP), width }, place]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ page: { position: 'absolute', top: 0, bottom: 0 } });

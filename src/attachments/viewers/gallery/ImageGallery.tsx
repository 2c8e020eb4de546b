/*
 * Joins the gallery's parts around one set of shared values, `at`: gestures and the handle change
 * them, and the animated styles here and in GalleryPage read them. The page number is also kept as
 * React state, because it decides which pages are mounted. Opening and closing belong to
 * useFlight, which supplies the opacity of the background and of the pages as well as the flying
 * picture.
 */
import { type ReactNode, type Ref, useImperativeHandle, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useStableCallback } from '@/ui/hooks';
import { GalleryPage } from './GalleryPage';
import { PAGE_GAP, type Size } from './galleryMotion';
import { type FlightOptions, useFlight } from './useFlight';
import { useGalleryGesture } from './useGalleryGesture';
import { arrive, turnTo, useGalleryPosition, zoomTo } from './useGalleryPosition';

export interface GalleryHandle {
  /** Closes the gallery with its animation. */
  dismiss: () => void;
  /** Moves on by `step` pages. */
  turn: (step: number) => void;
  /** Enlarges the picture by this factor. */
  zoom: (factor: number) => void;
  /** Call it when a page's picture has loaded. */
  setSize: (page: number, size: Size) => void;
}

interface ImageGalleryProps extends FlightOptions {
  ref: Ref<GalleryHandle>;
  pageCount: number;
  renderPage: (page: number) => ReactNode;
  getPageKey: (page: number) => string;
  onPage: (page: number) => void;
  onTap: () => void;
  onPull: (isPulled: boolean) => void;
}

const CENTRE = { x: 0, y: 0 };

/**
 * Shows pictures side by side. One finger turns the pages, two enlarge a picture, and pulling it up or down closes the
 * gallery.
 */
export function ImageGallery({ ref, pageCount, renderPage, getPageKey, ...props }: ImageGalleryProps) {
  const { width, height } = useWindowDimensions();
  const screen = useMemo(() => ({ width, height }), [width, height]);
  const { initialPage } = props;
  const at = useGalleryPosition(initialPage);
  const [page, setPage] = useState(initialPage);
  const flight = useFlight(at, screen, props);
  const { backdrop, pages } = flight;

  // Key presses and swipes both end here, so the mounted pages and the caller learn of a new page
  // together.
  const reportPage = useStableCallback((next: number) => {
    setPage(next);
    props.onPage(next);
  });
  // Serves both the handle and a picture that is thrown away, so the two ways of closing run alike
  // from the page that is current.
  const dismiss = useStableCallback(() => void flight.dismiss(page));

  // Has no dependency list, so the handle is renewed with each render and `turn` sees the latest
  // page.
  useImperativeHandle(ref, () => ({
    dismiss,
    turn(step) {
      // Steps beyond the ends are ignored: of 5 pages, turn(1) on page 4 would lead to 5 and does
      // nothing.
      const next = page + step;
      if (next >= 0 && next < pageCount) turnTo(at, next, reportPage);
    },
    // The factor applies to the current zoom, so 1.5 at a zoom of 2 asks for 3, around the middle
    // of the screen.
    zoom(factor) {
      arrive(at);
      // Without an animation, so that quick key presses add up.
      zoomTo(at, at.zoom.value * factor, CENTRE, screen, true);
    },
    setSize(loaded, size) {
      // Assigns a new object, because a shared value notices an assignment but not a change inside
      // its object.
      at.sizes.value = { ...at.sizes.value, [loaded]: size };
      // Only the first page's size is passed on to the flight. Pages that load later just record
      // theirs.
      if (loaded === initialPage) flight.setFirstSize(size);
    },
  }));

  const gesture = useGalleryGesture(at, screen, pageCount, {
    onPage: reportPage,
    onTap: props.onTap,
    onPull: props.onPull,
    onThrownAway: dismiss,
  });

  // The background thins out as the picture is pulled, in either direction. At a height of 800, a
  // pull of 200 is half of the 400 that count, so the factor is 1 - 0.7 * 0.5 = 0.65. From 400 on
  // it stays at 0.3.
  const ground = useAnimatedStyle(() => ({
    opacity: backdrop.value * (1 - 0.7 * Math.min(1, Math.abs(at.pullY.value) / (height / 2))),
  }));
  // At a width of 400, position 1 moves the row by -424, exactly where GalleryPage puts page 1.
  // Fractions lie between two pages.
  const row = useAnimatedStyle(() => ({
    opacity: pages.value,
    transform: [{ translateX: -at.position.value * (width + PAGE_GAP) }],
  }));

  // Only the current page and its neighbours are mounted: on page 3 these are 2, 3 and 4. The
  // flying picture comes last, so it is drawn above them.
  return (
    <View style={styles.fill}>
      <Animated.View style={[styles.ground, ground]} />
      <GestureDetector gesture={gesture}>
        <View style={styles.touched}>
          <Animated.View style={[styles.fill, row]}>
            {Array.from({ length: pageCount }, (_, index) => index)
              .filter((index) => Math.abs(index - page) <= 1)
              .map((index) => (
                <GalleryPage
                  key={getPageKey(index)}
                  index={index}
                  at={at}
                  screen={screen}
                  isCurrent={index === page}
                >
                  {renderPage(index)}
                </GalleryPage>
              ))}
          </Animated.View>
        </View>
      </GestureDetector>
      {flight.flyingPicture}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill },
  ground: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' },
  touched: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
});

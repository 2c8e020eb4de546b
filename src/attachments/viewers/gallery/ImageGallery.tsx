import { type ReactNode, type Ref, useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import { measureThumbnail } from '../thumbnails';
import { FLIGHT, FlyingPicture } from './FlyingPicture';
import { GalleryPage } from './GalleryPage';
import { type Frame, fitInto, PAGE_GAP, type Size } from './galleryMotion';
import { useGalleryGesture } from './useGalleryGesture';
import { arrive, getPictureFrame, SETTLE, turnTo, useGalleryPosition, zoomTo } from './useGalleryPosition';

export interface GalleryHandle {
  /** Closes with the gallery's own animation. */
  dismiss: () => void;
  /** By so many pages. */
  turn: (step: number) => void;
  /** So many times as large. */
  zoom: (factor: number) => void;
  /** The picture of a page has loaded. */
  setSize: (page: number, size: Size) => void;
}

interface ImageGalleryProps {
  ref: Ref<GalleryHandle>;
  pageCount: number;
  initialPage: number;
  renderPage: (page: number) => ReactNode;
  getPageKey: (page: number) => string;
  /** Of the file of a page that has loaded. */
  getPath: (page: number) => string | undefined;
  /** The thumbnails that pictures come out of, and go back into. */
  triggerId?: string;
  opensFromTrigger: boolean;
  onPage: (page: number) => void;
  onTap: () => void;
  onPull: (isPulled: boolean) => void;
  onOpened: () => void;
  onDismissStart: () => void;
  onDismissed: () => void;
}

interface Flight {
  path: string;
  thumbnail: Frame;
  /** Where the picture sets out from when it goes home. */
  from?: Frame;
}

const THUMBNAIL_RADIUS = 8;
/** A picture that takes longer to load appears in its place, not out of its thumbnail. */
const LONGEST_WAIT_MS = 600;
const CENTRE = { x: 0, y: 0 };

/** Pictures side by side: a finger turns them, two enlarge one, and a pull up or down throws it away. */
export function ImageGallery({
  ref,
  pageCount,
  initialPage,
  renderPage,
  getPageKey,
  getPath,
  ...props
}: ImageGalleryProps) {
  const { triggerId, opensFromTrigger } = props;
  const { width, height } = useWindowDimensions();
  const screen = useMemo(() => ({ width, height }), [width, height]);
  const at = useGalleryPosition(initialPage);
  const [page, setPage] = useState(initialPage);
  const [flight, setFlight] = useState<Flight>();
  /** Of the picture that the gallery opens with. */
  const [firstSize, setFirstSize] = useState<Size>();
  const backdrop = useSharedValue(opensFromTrigger ? 0 : 1);
  const pages = useSharedValue(opensFromTrigger ? 0 : 1);
  const isLeaving = useRef(false);

  const reportPage = useStableCallback((next: number) => {
    setPage(next);
    props.onPage(next);
  });
  const reportDismissed = useStableCallback(props.onDismissed);

  const show = useStableCallback(() => {
    backdrop.value = withTiming(1, FLIGHT);
    pages.value = withTiming(1, FLIGHT);
    props.onOpened();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: it opens once
  useEffect(() => {
    if (!opensFromTrigger) return;
    let isHere = true;
    const path = getPath(initialPage);
    const measured = triggerId && path ? measureThumbnail({ id: triggerId, index: initialPage }) : undefined;
    void Promise.resolve(measured).then((thumbnail) => {
      if (!isHere) return;
      if (thumbnail && path) setFlight({ path, thumbnail });
      else show();
    });
    return () => {
      isHere = false;
    };
  }, []);

  const isWaiting = flight !== undefined && !flight.from && !firstSize;
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => {
      setFlight(undefined);
      show();
    }, LONGEST_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting, show]);

  const dismiss = useStableCallback(async () => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    props.onDismissStart();
    const path = at.sizes.value[page] && getPath(page);
    const thumbnail = triggerId && path ? await measureThumbnail({ id: triggerId, index: page }) : undefined;
    if (thumbnail && path) {
      setFlight({ path, thumbnail, from: getPictureFrame(at, screen) });
      return;
    }
    const pulled = at.pullY.value;
    if (pulled !== 0) at.pullY.value = withTiming(Math.sign(pulled) * height, SETTLE);
    pages.value = withTiming(0, SETTLE);
    backdrop.value = withTiming(0, SETTLE, () => scheduleOnRN(reportDismissed));
  });

  useImperativeHandle(ref, () => ({
    dismiss,
    turn(step) {
      const next = page + step;
      if (next >= 0 && next < pageCount) turnTo(at, next, reportPage);
    },
    zoom(factor) {
      arrive(at);
      // Without a way to go, so that quick presses add up.
      zoomTo(at, at.zoom.value * factor, CENTRE, screen, true);
    },
    setSize(loaded, size) {
      at.sizes.value = { ...at.sizes.value, [loaded]: size };
      if (loaded === initialPage) setFirstSize(size);
    },
  }));

  const gesture = useGalleryGesture(at, screen, pageCount, {
    onPage: reportPage,
    onTap: props.onTap,
    onPull: props.onPull,
    onThrownAway: dismiss,
  });

  const ground = useAnimatedStyle(() => ({
    opacity: backdrop.value * (1 - 0.7 * Math.min(1, Math.abs(at.pullY.value) / (height / 2))),
  }));
  const row = useAnimatedStyle(() => ({
    opacity: pages.value,
    transform: [{ translateX: -at.position.value * (width + PAGE_GAP) }],
  }));

  const isGoingHome = flight?.from !== undefined;
  const fitted = firstSize && fitInto(firstSize, screen);
  const whole = fitted && {
    ...fitted,
    x: (width - fitted.width) / 2,
    y: (height - fitted.height) / 2,
  };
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
      {flight && (
        <FlyingPicture
          key={isGoingHome ? 'home' : 'out'}
          path={flight.path}
          from={flight.from ?? flight.thumbnail}
          to={isGoingHome ? flight.thumbnail : whole}
          fromRadius={isGoingHome ? 0 : THUMBNAIL_RADIUS}
          toRadius={isGoingHome ? THUMBNAIL_RADIUS : 0}
          onStart={() => {
            backdrop.value = withTiming(isGoingHome ? 0 : 1, FLIGHT);
            if (isGoingHome) pages.value = 0;
          }}
          onEnd={() => {
            if (isGoingHome) return reportDismissed();
            backdrop.value = 1;
            pages.value = 1;
            setFlight(undefined);
            props.onOpened();
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { ...StyleSheet.absoluteFill },
  ground: { ...StyleSheet.absoluteFill, backgroundColor: '#000000' },
  touched: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
});

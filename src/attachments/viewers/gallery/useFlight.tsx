import { useEffect, useMemo, useRef, useState } from 'react';
import { useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import { measureThumbnail } from '../thumbnails';
import { FLIGHT, FlyingPicture } from './FlyingPicture';
import { type Frame, fitInto, type Size } from './galleryMotion';
import { type GalleryPosition, getPictureFrame, SETTLE } from './useGalleryPosition';

export interface FlightOptions {
  initialPage: number;
  /** The id of the thumbnails from which pictures open, and into which they close. */
  triggerId?: string;
  opensFromTrigger: boolean;
  /** The path of a page's file, once it has loaded. */
  getPath: (page: number) => string | undefined;
  onOpened: () => void;
  onDismissStart: () => void;
  onDismissed: () => void;
}

interface Flight {
  path: string;
  thumbnail: Frame;
  /** For closing: where the picture is when it starts towards its thumbnail. */
  from?: Frame;
}

const THUMBNAIL_RADIUS = 8;
/** If the picture takes longer to load, the gallery opens without this animation. */
const LONGEST_WAIT_MS = 600;

const centre = (picture: Size, screen: Size): Frame => {
  const { width, height } = fitInto(picture, screen);
  return { width, height, x: (screen.width - width) / 2, y: (screen.height - height) / 2 };
};

/** Animates the gallery as it opens from a thumbnail and closes into one. Without a thumbnail it fades. */
export function useFlight(at: GalleryPosition, screen: Size, options: FlightOptions) {
  const { initialPage, triggerId, opensFromTrigger, getPath } = options;
  const [flight, setFlight] = useState<Flight>();
  /** The size of the first picture. */
  const [firstSize, setFirstSize] = useState<Size>();
  const backdrop = useSharedValue(opensFromTrigger ? 0 : 1);
  const pages = useSharedValue(opensFromTrigger ? 0 : 1);
  const isLeaving = useRef(false);

  const findThumbnail = async (page: number) => {
    const path = getPath(page);
    const thumbnail = triggerId && path ? await measureThumbnail({ id: triggerId, index: page }) : undefined;
    return path && thumbnail && { path, thumbnail };
  };

  const show = useStableCallback(() => {
    backdrop.value = withTiming(1, FLIGHT);
    pages.value = withTiming(1, FLIGHT);
    options.onOpened();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the gallery opens once
  useEffect(() => {
    if (!opensFromTrigger) return;
    let isHere = true;
    void findThumbnail(initialPage).then((found) => {
      if (!isHere) return;
      if (found) setFlight(found);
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

  const reportDismissed = useStableCallback(options.onDismissed);
  const dismiss = useStableCallback(async (page: number) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    options.onDismissStart();
    const found = at.sizes.value[page] && (await findThumbnail(page));
    if (found) return setFlight({ ...found, from: getPictureFrame(at, screen) });
    const pulled = at.pullY.value;
    if (pulled !== 0) at.pullY.value = withTiming(Math.sign(pulled) * screen.height, SETTLE);
    pages.value = withTiming(0, SETTLE);
    backdrop.value = withTiming(0, SETTLE, () => scheduleOnRN(reportDismissed));
  });

  const arrive = () => {
    backdrop.value = 1;
    pages.value = 1;
    setFlight(undefined);
    options.onOpened();
  };
  const whole = useMemo(() => firstSize && centre(firstSize, screen), [firstSize, screen]);
  return {
    /** The opacity of the background. `pages` is that of the pages. */
    backdrop,
    pages,
    dismiss,
    setFirstSize,
    flyingPicture: flight && (
      <FlyingPicture
        key={flight.from ? 'home' : 'out'}
        path={flight.path}
        from={flight.from ?? flight.thumbnail}
        to={flight.from ? flight.thumbnail : whole}
        fromRadius={flight.from ? 0 : THUMBNAIL_RADIUS}
        toRadius={flight.from ? THUMBNAIL_RADIUS : 0}
        onStart={() => {
          backdrop.value = withTiming(flight.from ? 0 : 1, FLIGHT);
          if (flight.from) pages.value = 0;
        }}
        onEnd={flight.from ? reportDismissed : arrive}
      />
    ),
  };
}

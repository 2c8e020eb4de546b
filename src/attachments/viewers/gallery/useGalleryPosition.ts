import { useState } from 'react';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  type SharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import {
  clamp,
  type Frame,
  fitInto,
  getPanRoom,
  getPullScale,
  MAX_ZOOM,
  type Place,
  type Size,
  zoomAround,
} from './galleryMotion';

export const SETTLE = { duration: 240, easing: Easing.out(Easing.cubic) };
const SPRING_BACK = { damping: 30, stiffness: 300 };

/** The state of the gallery's pages, on the animation thread. */
export interface GalleryPosition {
  /** The position in pages. It lies between two whole numbers while pages move. */
  position: SharedValue<number>;
  /** The page at rest, which can be enlarged. */
  page: SharedValue<number>;
  /** The page at which the movement will end. */
  coming: SharedValue<number>;
  zoom: SharedValue<number>;
  x: SharedValue<number>;
  y: SharedValue<number>;
  /** How far the user has dragged the picture away. */
  pullX: SharedValue<number>;
  pullY: SharedValue<number>;
  /** The sizes of the loaded pictures by page, in their own pixels. */
  sizes: SharedValue<Readonly<Record<number, Size>>>;
}

const createGalleryPosition = (page: number): GalleryPosition => ({
  position: makeMutable(page),
  page: makeMutable(page),
  coming: makeMutable(page),
  zoom: makeMutable(1),
  x: makeMutable(0),
  y: makeMutable(0),
  pullX: makeMutable(0),
  pullY: makeMutable(0),
  sizes: makeMutable({}),
});

/** Created once for the life of the gallery. */
export const useGalleryPosition = (page: number): GalleryPosition =>
  useState(() => createGalleryPosition(page))[0];

/** Makes the new page the current one. The former page loses its zoom. */
export function arrive({ page, coming, zoom, x, y }: GalleryPosition): void {
  'worklet';
  if (page.value === coming.value) return;
  page.value = coming.value;
  zoom.value = 1;
  x.value = 0;
  y.value = 0;
}

export function turnTo(at: GalleryPosition, next: number, onPage: (page: number) => void): void {
  'worklet';
  if (next !== at.coming.value) scheduleOnRN(onPage, next);
  at.coming.value = next;
  at.position.value = withTiming(next, SETTLE, (isFinished) => {
    if (isFinished) arrive(at);
  });
}

/** Zooms around a point, measured from the screen's centre. No edge of the picture moves into the screen. */
export function zoomTo(
  at: GalleryPosition,
  zoom: number,
  focus: Place,
  screen: Size,
  isSudden = false,
): void {
  'worklet';
  arrive(at);
  const move = (value: number) => (isSudden ? value : withTiming(value, SETTLE));
  const next = clamp(zoom, 1, MAX_ZOOM);
  const before = { zoom: at.zoom.value, x: at.x.value, y: at.y.value };
  const place = zoomAround(before, next, focus, focus);
  const room = getPanRoom(fitInto(at.sizes.value[at.page.value], screen), next, screen);
  at.zoom.value = move(next);
  at.x.value = move(clamp(place.x, -room.x, room.x));
  at.y.value = move(clamp(place.y, -room.y, room.y));
}

export function holdStill({ position, zoom, x, y, pullX, pullY }: GalleryPosition): void {
  'worklet';
  for (const moving of [position, zoom, x, y, pullX, pullY]) cancelAnimation(moving);
}

export function springBack({ pullX, pullY }: GalleryPosition): void {
  'worklet';
  pullX.value = withSpring(0, SPRING_BACK);
  pullY.value = withSpring(0, SPRING_BACK);
}

/** The current picture's position and size in the window. */
export function getPictureFrame(at: GalleryPosition, screen: Size): Frame {
  const fitted = fitInto(at.sizes.value[at.page.value], screen);
  const scale = at.zoom.value * getPullScale(at.pullY.value, screen.height);
  const width = fitted.width * scale;
  const height = fitted.height * scale;
  return {
    x: (screen.width - width) / 2 + at.x.value + at.pullX.value,
    y: (screen.height - height) / 2 + at.y.value + at.pullY.value,
    width,
    height,
  };
}

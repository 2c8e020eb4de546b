/*
 * Combines a one-finger drag, a pinch and two kinds of tap into a single gesture that writes
 * straight into the shared values of a `GalleryPosition`. Drag and pinch first stop the running
 * animations and record a start state. Each update is then worked out from that start state and
 * the gesture's total movement, not from the previous update. When a drag ends, the picture is
 * thrown away, springs back, settles on a page or glides on. The worklets reach the React
 * callbacks through `scheduleOnRN`.
 */
import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { makeMutable, withDecay } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import {
  clamp,
  fitInto,
  getNextPage,
  getPanRoom,
  isThrownAway,
  MAX_ZOOM,
  PAGE_GAP,
  resistEnds,
  type Size,
  TAP_ZOOM,
  zoomAround,
} from './galleryMotion';
import { arrive, type GalleryPosition, holdStill, springBack, turnTo, zoomTo } from './useGalleryPosition';

/** A finger that has rested this long before it lifts counts as still, though browsers report its former speed. */
const RESTING_MS = 60;
/** Shorter movements have no direction yet. */
const DEADZONE = 3;
/** A touch that moves further than this is no tap. */
const TAP_REACH = 12;

interface GalleryEvents {
  /**
   * Called when a turn towards a different page begins, before that page has come to rest.
   */
  onPage: (page: number) => void;
  onTap: () => void;
  /** Called when the user begins and ceases to drag the picture away. */
  onPull: (isPulled: boolean) => void;
  /**
   * Called in place of `onPull(false)` when a pull ends far or fast enough.
   */
  onThrownAway: () => void;
}

function createGalleryGesture(
  at: GalleryPosition,
  { screen, pageCount }: { screen: Size; pageCount: number },
  { onPage, onTap, onPull, onThrownAway }: GalleryEvents,
) {
  // Once a drag has become 'move' or 'pull' it stays so until the next drag starts.
  const touch = makeMutable<'undecided' | 'move' | 'pull'>('undecided');
  const start = makeMutable({ zoom: 1, x: 0, y: 0, position: 0, pullX: 0, pullY: 0 });
  const focus = makeMutable({ x: 0, y: 0 });
  const movedAt = makeMutable(0);

  const begin = () => {
    'worklet';
    holdStill(at);
    // A cancelled page turn does not finish, so its callback leaves the former page current. This
    // call completes the change before the snapshot below, which then holds the new page's zoom of
    // 1 and offsets of 0.
    arrive(at);
    start.value = {
      zoom: at.zoom.value,
      x: at.x.value,
      y: at.y.value,
      position: at.position.value,
      pullX: at.pullX.value,
      pullY: at.pullY.value,
    };
  };
  // Reads the zoom at the moment of the call, so a new zoom must be written before the room is
  // asked for.
  const getRoom = () => {
    'worklet';
    return getPanRoom(fitInto(at.sizes.value[at.page.value], screen), at.zoom.value, screen);
  };
  // Zooming measures points from the screen's centre: on a screen 400 wide, a touch at x 300
  // becomes 100.
  const fromCentre = (x: number, y: number) => {
    'worklet';
    return { x: x - screen.width / 2, y: y - screen.height / 2 };
  };

  const drag = Gesture.Pan()
    .maxPointers(1)
    .onStart(() => {
      begin();
      // An enlarged picture is moved in every direction and cannot be pulled away.
      touch.value = at.zoom.value > 1 ? 'move' : 'undecided';
    })
    .onUpdate(({ translationX, translationY }) => {
      movedAt.value = Date.now();
      const { x, y, position, pullX, pullY } = start.value;
      if (touch.value === 'undecided') {
        if (Math.abs(translationX) + Math.abs(translationY) < DEADZONE) return;
        // Between two pages the user can only turn pages. A dragged picture that is still springing back can be caught.
        const isAcross = Math.abs(translationX) >= Math.abs(translationY) || position % 1 !== 0;
        // At position 2 with no pull, a movement of 5 across and 9 down is a pull. At position 1.6
        // the same movement turns pages. If `pullY` was not yet 0 at the start, the drag goes on
        // as a pull whatever its direction.
        touch.value = isAcross && pullY === 0 ? 'move' : 'pull';
        if (touch.value === 'pull') scheduleOnRN(onPull, true);
      }
      if (touch.value === 'pull') {
        // Adding to the offset at the start keeps a caught picture from jumping to the finger.
        at.pullX.value = pullX + translationX;
        at.pullY.value = pullY + translationY;
        return;
      }
      const room = getRoom();
      const wanted = x + translationX;
      at.x.value = clamp(wanted, -room.x, room.x);
      at.y.value = clamp(y + translationY, -room.y, room.y);
      // When the picture's edge is reached, the rest of the movement turns the page.
      const rest = wanted - at.x.value;
      // With a room of 200, a start at 150 and a movement of 100, `wanted` is 250. The picture
      // stops at 200 and the remaining 50 moves the position towards the page before.
      at.position.value = resistEnds(position - rest / (screen.width + PAGE_GAP), pageCount);
    })
    .onEnd(({ velocityX, velocityY }) => {
      const isResting = Date.now() - movedAt.value > RESTING_MS;
      const speed = isResting ? { x: 0, y: 0 } : { x: velocityX, y: velocityY };
      if (touch.value === 'pull') {
        // The pulled offset is left as it is here, so whatever closes the gallery can start from
        // where the finger let go.
        if (isThrownAway(at.pullY.value, speed.y, screen.height)) return scheduleOnRN(onThrownAway);
        springBack(at);
        return scheduleOnRN(onPull, false);
      }
      const current = at.page.value;
      // A finger moving left has a negative speed but leads to higher pages, hence the sign. On a
      // screen 400 wide, -800 becomes 2 pages per second.
      const next = getNextPage(at.position.value, current, pageCount, -speed.x / screen.width);
      turnTo(at, next, onPage);
      // Only an enlarged picture that stays on its page glides on after the finger lifts.
      if (next !== current || at.zoom.value === 1) return;
      const room = getRoom();
      at.x.value = withDecay({ velocity: speed.x, clamp: [-room.x, room.x] });
      at.y.value = withDecay({ velocity: speed.y, clamp: [-room.y, room.y] });
    });

  const pinch = Gesture.Pinch()
    .onStart(({ focalX, focalY }) => {
      begin();
      // `begin` may have stopped a turn halfway, so this brings the position back to a whole page.
      turnTo(at, at.page.value, onPage);
      focus.value = fromCentre(focalX, focalY);
    })
    .onUpdate(({ scale, focalX, focalY }) => {
      const zoom = clamp(start.value.zoom * scale, 1, MAX_ZOOM);
      // `scale` counts from the start of the pinch, so it multiplies the zoom at the start: 2 and
      // 1.5 give 3 before the limit. Using the current zoom would multiply the scale in again at
      // each update.
      const place = zoomAround(start.value, zoom, focus.value, fromCentre(focalX, focalY));
      at.zoom.value = zoom;
      const room = getRoom();
      at.x.value = clamp(place.x, -room.x, room.x);
      at.y.value = clamp(place.y, -room.y, room.y);
    });

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .maxDistance(TAP_REACH)
    .onEnd(({ x, y }) => {
      zoomTo(at, at.zoom.value > 1 ? 1 : TAP_ZOOM, fromCentre(x, y), screen);
    });
  const tap = Gesture.Tap()
    .maxDistance(TAP_REACH)
    .onEnd(() => {
      scheduleOnRN(onTap);
    });
  // A single tap has to wait until the double tap has failed, so enlarging a picture does not also
  // call `onTap`.
  return Gesture.Simultaneous(drag, pinch, Gesture.Exclusive(doubleTap, tap));
}

/** The gesture that turns pages and enlarges, moves and drags away pictures. It runs on the animation thread. */
export function useGalleryGesture(
  at: GalleryPosition,
  screen: Size,
  pageCount: number,
  events: GalleryEvents,
) {
  const onPage = useStableCallback(events.onPage);
  const onTap = useStableCallback(events.onTap);
  const onPull = useStableCallback(events.onPull);
  const onThrownAway = useStableCallback(events.onThrownAway);
  // Each rebuild creates a new `touch` and `start`, so the callbacks must keep their identity
  // between renders.
  return useMemo(
    () => createGalleryGesture(at, { screen, pageCount }, { onPage, onTap, onPull, onThrownAway }),
    [at, screen, pageCount, onPage, onTap, onPull, onThrownAway],
  );
}

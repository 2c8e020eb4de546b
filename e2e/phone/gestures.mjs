const [BEGAN, ACTIVE, END] = [2, 4, 5];
const [DOWN, MOVE, UP] = [1, 2, 3];
const STEPS = 10;
/** A finger that moves less than this far still taps. */
const TOUCH_SLOP = 8;

/** Recognises gestures as the phone does: the animation thread gets each touch and decides which gesture it is. */
export function createGestures({ animations, renderer, now }) {
  /** The views with gestures, by the number of the gesture. */
  const views = new Map();
  /** The listeners on the animation thread, by view. */
  const listeners = new Map();
  const configs = new Map();
  let activated;

  /** Whether the finger has moved far enough for the phone to begin the gesture by itself. */
  function isBegun(gesture, x, y) {
    const {
      manualActivation,
      minDist,
      activeOffsetXStart,
      activeOffsetXEnd,
      activeOffsetYStart,
      activeOffsetYEnd,
    } = configs.get(gesture) ?? {};
    if (manualActivation) return false;
    const offsets = [activeOffsetXStart, activeOffsetXEnd, activeOffsetYStart, activeOffsetYEnd];
    const isFree = offsets.every((offset) => offset === undefined);
    return (
      x < activeOffsetXStart ||
      x > activeOffsetXEnd ||
      y < activeOffsetYStart ||
      y > activeOffsetYEnd ||
      Math.hypot(x, y) >= (minDist ?? (isFree ? TOUCH_SLOP : Number.POSITIVE_INFINITY))
    );
  }

  return {
    recogniser: {
      install: () => true,
      createGestureHandler: (_name, gesture, config) => void configs.set(gesture, config),
      updateGestureHandler: (gesture, config) => void configs.set(gesture, config),
      attachGestureHandler: (gesture, viewTag) => void views.set(gesture, viewTag),
      dropGestureHandler: (gesture) => void views.delete(gesture),
    },
    events: {
      registerEventHandler(listener, name, viewTag) {
        if (name === 'onGestureHandlerEvent') listeners.set(viewTag, listener);
        return viewTag;
      },
      unregisterEventHandler: (viewTag) => void listeners.delete(viewTag),
    },
    activate(gesture, state) {
      if (state === ACTIVE) activated = gesture;
    },
    /** Moves a finger from one place to another and lifts it there. The smallest view under it gets the touch. */
    async drag(from, to, wait) {
      const getArea = (viewTag) => {
        const frame = renderer.getFrameOf({ tag: viewTag });
        if (!frame) return Number.POSITIVE_INFINITY;
        const [x, y] = [from.x - frame.seenLeft, from.y - frame.seenTop];
        const isTouched = x >= 0 && x < frame.width && y >= 0 && y < frame.height;
        return isTouched ? frame.width * frame.height : Number.POSITIVE_INFINITY;
      };
      const [handlerTag, viewTag] = [...views].sort((a, b) => getArea(a[1]) - getArea(b[1]))[0];
      const send = (event) => animations.tell(listeners.get(viewTag), now(), { handlerTag, ...event });
      const touch = (eventType, { x, y }) => {
        const finger = { id: 0, x, y, absoluteX: x, absoluteY: y };
        send({ eventType, numberOfTouches: 1, changedTouches: [finger], allTouches: [finger] });
      };
      activated = undefined;
      let position;
      touch(DOWN, from);
      send({ oldState: 0, state: BEGAN });
      for (let step = 1; step <= STEPS; step++) {
        const part = step / STEPS;
        const place = { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part };
        const wasActive = activated === handlerTag;
        touch(MOVE, place);
        const translation = { translationX: place.x - from.x, translationY: place.y - from.y };
        if (isBegun(handlerTag, translation.translationX, translation.translationY)) activated = handlerTag;
        position = { ...translation, absoluteX: place.x, absoluteY: place.y, velocityX: 0, velocityY: 0 };
        if (activated === handlerTag && !wasActive) send({ oldState: BEGAN, state: ACTIVE, ...position });
        if (activated === handlerTag) send({ state: ACTIVE, ...position });
        await wait(16);
      }
      touch(UP, to);
      send({ oldState: activated === handlerTag ? ACTIVE : BEGAN, state: END, ...position });
    },
  };
}

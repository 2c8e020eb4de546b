import { Easing, makeMutable, type SharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { applyPostArmResistance, getSwipeReleaseDecision } from '@/ui/swipe/swipeMotion';
import type { SwipeSides } from './swipeSides';

export const SPRING_CONFIG = { damping: 34, stiffness: 320, mass: 1 };
const COMMIT_TIMING_CONFIG = { duration: 180, easing: Easing.out(Easing.cubic) };

/** What moves a row on the animation thread. Only rows that somebody has touched have it. */
export interface RowMotion {
  /** Positive to the right. */
  translateX: SharedValue<number>;
  cornerRadius: SharedValue<number>;
  /** By a finger. */
  isHeld: SharedValue<boolean>;
}

export interface MovableRow extends RowMotion {
  sides: SwipeSides;
}

export const createRowMotion = (): RowMotion => ({
  translateX: makeMutable(0),
  cornerRadius: makeMutable(0),
  isHeld: makeMutable(false),
});

/** Puts the row to rest at once. A drag that is still under way moves it no more. */
export function resetRowMotion({ translateX, isHeld }: RowMotion): void {
  isHeld.value = false;
  translateX.value = 0;
}

export function springRowBack({ translateX }: RowMotion): void {
  translateX.value = withSpring(0, SPRING_CONFIG);
}

/** Takes the row where the finger has it, and less than that once it is ready to act. */
export function dragRow({ translateX, sides }: MovableRow, x: number): void {
  'worklet';
  if (x <= 0) translateX.value = -applyPostArmResistance(-x, sides.rightArm);
  else translateX.value = sides.canRevealLeft ? applyPostArmResistance(x, sides.leftArm) : 0;
}

/** What a touch has done to a row by the time it lets go. */
interface Drag {
  /** Where the row was before. */
  from: number;
  /** How far it was carried to either side. */
  furthest: number;
  velocityX: number;
}

/** What comes of a row that was let go. The last two when it has gone all the way, off its left or its right side. */
type RowEnd = 'opened' | 'closed' | 'fullLeft' | 'fullRight';

/** The row goes on by itself: back, to where its actions lie open, or all the way. */
export function releaseRow(row: MovableRow, { from, ...drag }: Drag, tell: (end: RowEnd) => void): void {
  'worklet';
  const { translateX, isHeld, sides } = row;
  isHeld.value = false;
  const x = translateX.value;
  if (x === 0 && from === 0) return;

  const isLeft = x > 0 || from > 0;
  const direction = isLeft ? 1 : -1;
  const openWidth = isLeft ? sides.leftOpenWidth : sides.rightOpenWidth;
  const decision = getSwipeReleaseDecision({
    canCommit: !isLeft || sides.canCommitLeft,
    commitThreshold: isLeft ? sides.leftArm : sides.rightArm,
    initialReveal: Math.max(0, from * direction),
    openWidth,
    reveal: Math.max(0, x * direction),
    furthestReveal: drag.furthest,
    side: isLeft ? 'left' : 'right',
    velocityX: drag.velocityX,
  });
  if (decision === 'commit') {
    const travel = isLeft ? sides.leftTravel : sides.rightTravel;
    tell('closed');
    translateX.value = withTiming(travel * direction, COMMIT_TIMING_CONFIG, (isFinished) => {
      // Whatever stopped the row on its way, a touch or another row, has spared it the action.
      if (!isFinished) return;
      tell(isLeft ? 'fullLeft' : 'fullRight');
      translateX.value = withSpring(0, SPRING_CONFIG);
    });
    return;
  }
  const stays = decision === 'open' && (!isLeft || sides.canRevealLeft);
  translateX.value = withSpring(stays ? openWidth * direction : 0, SPRING_CONFIG);
  tell(stays ? 'opened' : 'closed');
}

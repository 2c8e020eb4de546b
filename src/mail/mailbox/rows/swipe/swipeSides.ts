import {
  getSwipeCommitThreshold,
  getSwipeCommitTravel,
  getSwipeOpenWidth,
  type SwipeActionLayout,
} from '@/ui/swipe/swipeMotion';

export const SWIPE_LAYOUT: SwipeActionLayout = { edgeGap: 12, optionGap: 10, optionSize: 56 };

/** What lies under the right end of a row. All but the last are a single action. */
export type RightSide = 'junk' | 'discard' | 'restore' | 'trash';

interface RowKind {
  isTrashFolder: boolean;
  isDraftsFolder: boolean;
  isSuspicious: boolean;
}

/** The edges of one row, as they depend on its folder and its sender. Lengths in layout units. */
export interface SwipeSides {
  right: RightSide;
  /** One action instead of three. */
  isSingleRight: boolean;
  canRevealLeft: boolean;
  canCommitLeft: boolean;
  leftOpenWidth: number;
  rightOpenWidth: number;
  /** The reveals from which letting go performs the action. */
  leftArm: number;
  rightArm: number;
  /** How far the row travels while it acts, and so how much of its actions can ever be seen. */
  leftTravel: number;
  rightTravel: number;
}

/** A row at rest can be dragged from its ends alone, so far from each. */
export const getStartZone = (rowWidth: number): number => Math.min(96, Math.max(44, 0.2 * rowWidth));

export function getSwipeSides(
  { isTrashFolder, isDraftsFolder, isSuspicious }: RowKind,
  rowWidth: number,
): SwipeSides {
  const isJunkOnly = isSuspicious && !isTrashFolder;
  const isSingleRight = isDraftsFolder || isJunkOnly;
  const leftOpenWidth = getSwipeOpenWidth(1, SWIPE_LAYOUT);
  const rightOpenWidth = getSwipeOpenWidth(isSingleRight ? 1 : 3, SWIPE_LAYOUT);
  const leftArm = getSwipeCommitThreshold(leftOpenWidth, rowWidth);
  const rightArm = getSwipeCommitThreshold(rightOpenWidth, rowWidth);
  return {
    right: isJunkOnly ? 'junk' : isDraftsFolder ? 'discard' : isTrashFolder ? 'restore' : 'trash',
    isSingleRight,
    canRevealLeft: !isDraftsFolder,
    canCommitLeft: !isDraftsFolder && !isJunkOnly,
    leftOpenWidth,
    rightOpenWidth,
    leftArm,
    rightArm,
    leftTravel: getSwipeCommitTravel(leftOpenWidth, leftArm),
    rightTravel: getSwipeCommitTravel(rightOpenWidth, rightArm),
  };
}

import {
  getSwipeCommitThreshold,
  getSwipeCommitTravel,
  getSwipeOpenWidth,
  type SwipeActionLayout,
} from '@/ui/swipe/swipeMotion';

export const SWIPE_LAYOUT: SwipeActionLayout = { edgeGap: 12, optionGap: 10, optionSize: 56 };

/** The main action below the right end of a row. With "trash" and "restore" there are two more actions beside it. */
export type RightSide = 'junk' | 'discard' | 'restore' | 'trash';

interface RowKind {
  isTrashFolder: boolean;
  isDraftsFolder: boolean;
  isSuspicious: boolean;
}

/** How far a row moves to each side, and which actions it shows there. Both depend on its folder and its sender. */
export interface RowSides {
  right: RightSide;
  /** The right side has one action instead of three. */
  isSingleRight: boolean;
  canRevealLeft: boolean;
  canCommitLeft: boolean;
  leftOpenWidth: number;
  rightOpenWidth: number;
  /** The distances from which letting go of the row performs the action. */
  leftArm: number;
  rightArm: number;
  /** The distances that the row moves while the action is performed. No more of its buttons can ever be seen. */
  leftTravel: number;
  rightTravel: number;
}

/** A closed row can be dragged only from its ends. This is the width of each. */
export const getStartZone = (rowWidth: number): number => Math.min(96, Math.max(44, 0.2 * rowWidth));

export function getRowSides(
  { isTrashFolder, isDraftsFolder, isSuspicious }: RowKind,
  rowWidth: number,
): RowSides {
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

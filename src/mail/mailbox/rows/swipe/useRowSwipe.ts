/*
 * Gives one list row its swipe: the shared gestures report a touch to row.news, and the row
 * answers through the callbacks of createMovableRow. The first call for actions puts a motion into
 * state. The render that follows hands this motion to gestures.move, and from then on the finger
 * moves the row on the animation thread.
 */
import { useId, useInsertionEffect, useLayoutEffect, useMemo, useState } from 'react';
import { useContentWidth } from '@/ui/hooks';
import type { RowKey } from '../emailListItem';
import { createRowSwipe, type RowReports } from './rowSwipe';
import { getSwipeSides } from './swipeSides';
import {
  createRowMotion,
  type RowMotion,
  resetRowMotion,
  type SwipeGestures,
  springRowBack,
} from './useSwipeGestures';

interface RowSwipeOptions extends Omit<RowReports, 'key'> {
  gestures: SwipeGestures;
  rowKey: RowKey | undefined;
  isTrashFolder: boolean;
  isDraftsFolder: boolean;
  isSuspicious: boolean;
}

/** One row as long as its cell lives. The first touch makes it movable; most rows are never touched. */
function createMovableRow(show: {
  open: (isOpen: boolean) => void;
  actions: (areThere: boolean) => void;
  motion: (motion: RowMotion) => void;
}) {
  let motion: RowMotion | undefined;
  return createRowSwipe({
    showOpen: show.open,
    showActions: (areThere) => {
      // Made once and kept when the actions go, so a later touch moves the same position.
      if (areThere && !motion) {
        motion = createRowMotion();
        show.motion(motion);
      }
      show.actions(areThere);
    },
    springBack: () => motion && springRowBack(motion),
    rest: () => motion && resetRowMotion(motion),
  });
}

/** Few hooks, since every row of a list that scrolls goes through them. */
export function useRowSwipe({ gestures, rowKey, ...options }: RowSwipeOptions) {
  const { isTrashFolder, isDraftsFolder, isSuspicious, ...reports } = options;
  const instanceId = useId();
  const key = rowKey ?? instanceId;
  const [isOpen, showOpen] = useState(false);
  const [hasActions, showActions] = useState(false);
  const [motion, showMotion] = useState<RowMotion>();
  const [gesture] = useState(gestures.create);
  const [row] = useState(() =>
    createMovableRow({ open: showOpen, actions: showActions, motion: showMotion }),
  );
  useInsertionEffect(() => row.follow({ key, ...reports }));
  useLayoutEffect(() => gestures.listen(gesture, row.news), [gestures, gesture, row]);

  const width = useContentWidth();
  const sides = useMemo(
    () => getSwipeSides({ isTrashFolder, isDraftsFolder, isSuspicious }, width),
    [isTrashFolder, isDraftsFolder, isSuspicious, width],
  );
  // Removing the listener above also drops the row's position, so both effects depend on gestures.
  // If the first touch began at 10 and the finger is at 40 by now, the row is dragged to 30,
  // before any resistance.
  useLayoutEffect(() => {
    if (motion) gestures.move(gesture, motion, sides);
  }, [gestures, gesture, motion, sides]);

  // Outside trash and drafts, a sender that becomes suspicious turns 'trash' into 'junk' and
  // resets the row. A new width alone does not, since rightOpenWidth depends on the number of
  // actions.
  const { right, rightOpenWidth } = sides;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a cell that shows another message starts at rest
  useLayoutEffect(() => () => row.reset(key), [row, key, right, rightOpenWidth]);

  return { row, motion, gesture, sides, isOpen, hasActions };
}

/*
 * Ties a list cell to the gestures that all rows share and returns what it needs to draw itself.
 * Touches go to row.news, and the row answers through show, which merges each change into the
 * look. Once the look holds a motion, a layout effect registers it with the sides, and the finger
 * can move the row.
 */
import { useId, useInsertionEffect, useLayoutEffect, useMemo, useState } from 'react';
import type { RowKey } from '../emailListItem';
import { createRowOpenState, type RowLook, type RowReports } from './rowOpenState';
import { getRowSides } from './rowSides';
import {
  createRowMotion,
  type RowMotion,
  resetRowMotion,
  type SwipeGestures,
  springRowBack,
} from './useSwipeGestures';

interface SwipeableRowOptions extends Omit<RowReports, 'key'> {
  gestures: SwipeGestures;
  rowKey: RowKey | undefined;
  isTrashFolder: boolean;
  isDraftsFolder: boolean;
  isSuspicious: boolean;
}

interface MovableLook extends RowLook {
  /** Created with the first touch, because most rows are never touched. */
  motion?: RowMotion;
}

const AT_REST: MovableLook = { isOpen: false, hasActions: false };

function createMovableRow(draw: (change: (look: MovableLook) => MovableLook) => void) {
  let motion: RowMotion | undefined;
  return createRowOpenState({
    show(change) {
      // Made at most once and kept when the actions go; until then springBack and rest do nothing.
      if (change.hasActions) motion ??= createRowMotion();
      draw((look) => ({ ...look, ...change, motion }));
    },
    springBack: () => motion && springRowBack(motion),
    rest: () => motion && resetRowMotion(motion),
  });
}

/** Connects one row to the shared gestures. It has few hooks, because every row that scrolls into view runs them. */
export function useSwipeableRow({ gestures, rowKey, ...options }: SwipeableRowOptions) {
  const { isTrashFolder, isDraftsFolder, isSuspicious, ...reports } = options;
  // These functions stay the same when only rowWidth changes. A new width thus updates the sides
  // without removing the listener, which would also drop the row's position.
  const { create, listen, move, rowWidth } = gestures;
  const instanceId = useId();
  const key = rowKey ?? instanceId;
  const [look, draw] = useState(AT_REST);
  const [{ row, gesture }] = useState(() => ({ row: createMovableRow(draw), gesture: create() }));
  useInsertionEffect(() => row.follow({ key, ...reports }));
  useLayoutEffect(() => listen(gesture, row.news), [listen, gesture, row]);

  const sides = useMemo(
    () => getRowSides({ isTrashFolder, isDraftsFolder, isSuspicious }, rowWidth),
    [isTrashFolder, isDraftsFolder, isSuspicious, rowWidth],
  );
  const { motion } = look;
  useLayoutEffect(() => {
    if (motion) move(gesture, motion, sides);
  }, [move, gesture, motion, sides]);

  // When the key changes, follow above receives the new one before this cleanup runs. The cleanup
  // still holds the old key and passes that to reset.
  const { right, rightOpenWidth } = sides;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a row that is reused for another message is closed
  useLayoutEffect(() => () => row.reset(key), [row, key, right, rightOpenWidth]);

  return { ...look, row, gesture, sides };
}
